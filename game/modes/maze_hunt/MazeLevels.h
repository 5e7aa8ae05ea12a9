#pragma once
#include "kit/kit.h"

class Pack;

enum class MazeDifficulty { Easy, Medium, Hard, Custom };
constexpr auto Names(MazeDifficulty) { return std::array{"Easy", "Medium", "Hard", "Custom"}; }
enum class DistractorDifficulty { Auto, Far, Mixed, Near };         // how far the wrong numbers are from the right one
constexpr auto Names(DistractorDifficulty) { return std::array{"Auto", "Far", "Mixed", "Near"}; }

/// One maze, written row by row from the top: '#' is hedge, 'o' a place for a number, 'S' the way in and 'X' the way out.
/// Odd rows and columns are cells, even ones the lines between them.
struct MazeLevelConfig {
    int levelId = 1;
    std::string layoutId = "L01";
    std::vector<std::string> layoutRows;
    std::vector<int> wrongNumberPool;                               // none: those near the right one
    MazeDifficulty difficulty = MazeDifficulty::Custom;
    DistractorDifficulty distractorDifficulty = DistractorDifficulty::Auto;
    int generationSeed = 0;
};

/// A hedge for each set of neighbours: 1 above, 2 to the right, 4 below, 8 to the left.
struct MazeWallSpriteSet {
    std::array<Sprite, 16> byMask;

    Sprite GetSprite(int mask) const;
    bool IsComplete() const;                                        // but for a hedge that stands alone
};

struct MazeLevelsDatabase {
    std::vector<MazeLevelConfig> levels;
    MazeWallSpriteSet wallSprites;

    /// Those that the pack brings; without any, four built-in ones whose hedges have no pictures.
    static MazeLevelsDatabase Load(const Pack& pack);
    static MazeLevelsDatabase CreateDefault();
    std::string ToJson() const;
};
