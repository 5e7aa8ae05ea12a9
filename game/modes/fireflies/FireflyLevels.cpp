#include "game/modes/fireflies/FireflyLevels.h"
#include "kit/files/pack.h"
#include <nlohmann/json.hpp>
#include <numeric>

static constexpr auto file = "Levels/FireflyLevels";

FireflyLevelsDatabase FireflyLevelsDatabase::Load(std::shared_ptr<const Pack> pack)
{
    auto holder = Assets::Holder(file, pack);
    if (!holder) return CreateDefault();
    FireflyLevelsDatabase all;
    for (auto& night : nlohmann::json::parse(holder->Read(file).value())) {
        auto& level = all.levels.emplace_back();
        level.levelId = night["levelId"], level.jarTargets = night["jarTargets"].get<std::vector<int>>(),
            level.fireflySpawnCount = night["fireflySpawnCount"];
        level.dragOnly = night.value("dragOnly", true);
        for (size_t i = 0; i < level.jarColors.size() && i < night["jarColors"].size(); ++i)
            level.jarColors[i] = Binder::Parse<FireflyJarColor>(night["jarColors"][i]);
    }
    return all;
}

FireflyLevelsDatabase FireflyLevelsDatabase::CreateDefault()
{
    static const std::vector<std::pair<std::vector<int>, int>> nights = {
        {{2, 4, 9}, 15}, {{1, 3, 7}, 12}, {{2, 5, 8}, 17}, {{3, 6, 9}, 20}, {{1, 4, 6}, 13}, {{2, 3, 8}, 15},
        {{4, 5, 7}, 18}, {{1, 5, 9}, 17}, {{3, 4, 8}, 17}, {{2, 6, 7}, 17}, {{1, 2, 9}, 14}, {{3, 5, 6}, 16}};
    FireflyLevelsDatabase database;
    for (auto& [targets, fireflies] : nights)
        database.levels.push_back({.levelId = int(database.levels.size()) + 1, .jarTargets = targets, .fireflySpawnCount = fireflies});
    return database;
}

std::string FireflyLevelDataProvider::Validate(const FireflyLevelConfig& level)
{
    auto& targets = level.jarTargets;
    if (targets.size() < 2 || targets.size() > 3) return "jarTargets must have 2 to 3 entries.";
    for (auto target = targets.begin(); target != targets.end(); ++target) {
        if (*target < 1 || *target > 9) return "Target " + std::to_string(*target) + " out of range 1-9.";
        if (std::find(targets.begin(), target, *target) != target) return "Duplicate jar target in same level.";
    }
    int sum = std::accumulate(targets.begin(), targets.end(), 0);
    if (level.fireflySpawnCount < sum)
        return "fireflySpawnCount " + std::to_string(level.fireflySpawnCount) + " < required sum " + std::to_string(sum) + ".";
    return level.dragOnly ? "" : "dragOnly must be true.";
}

void FireflyLevelDataProvider::Initialize(FireflyLevelsDatabase database)
{
    if (database.levels.empty()) database = FireflyLevelsDatabase::CreateDefault();
    levels.clear();
    index = 0;
    for (auto& level : database.levels) {
        if (Validate(level).empty()) levels.push_back(level);
        else Log::Warn("[FireFlies] Skipping invalid level id=" + std::to_string(level.levelId));
    }
    if (levels.empty()) levels.emplace_back();
}
