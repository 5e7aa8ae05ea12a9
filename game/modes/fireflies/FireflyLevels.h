#pragma once
#include "kit/kit.h"

class Pack;

enum FireflyJarColor { Blue, Green, Purple };
constexpr auto Names(FireflyJarColor) { return std::array{"Blue", "Green", "Purple"}; }

/// A night: how many jars wait, and in which colours. The numbers on them are drawn anew each time.
struct FireflyLevelConfig {
    int levelId = 1;
    std::vector<int> jarTargets{2, 4, 9};
    std::vector<FireflyJarColor> jarColors{Blue, Green, Purple};
    int fireflySpawnCount = 15;
    bool dragOnly = true;
};

struct FireflyLevelsDatabase {
    std::vector<FireflyLevelConfig> levels;

    /// Those that the pack brings in Levels/FireflyLevels.json; without any, twelve built-in ones.
    ///     [{"levelId": 1, "jarTargets": [2, 4], "jarColors": ["Green", "Blue"], "fireflySpawnCount": 6}]
    static FireflyLevelsDatabase Load(std::shared_ptr<const Pack> pack);
    static FireflyLevelsDatabase CreateDefault();
};

/// The nights one after another, and again from the first.
class FireflyLevelDataProvider {
public:
    /// What cannot be played is left out, with a line in the log.
    void Initialize(FireflyLevelsDatabase database);
    /// What is wrong with it; empty when nothing is.
    static std::string Validate(const FireflyLevelConfig& level);

    const FireflyLevelConfig& GetCurrentLevel() const { return levels[index]; }
    int CurrentLevelIndex() const { return int(index); }
    void AdvanceLevel() { index = (index + 1) % levels.size(); }

private:
    std::vector<FireflyLevelConfig> levels{1};
    size_t index = 0;
};
