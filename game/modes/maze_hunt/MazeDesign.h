#pragma once
#include "game/modes/maze_hunt/MazeGrid.h"
#include <set>

/// A maze in the making, for the tool that writes the level file. The game itself only reads what comes out.
class MazeDesign {
public:
    int pathCols, pathRows;                                         // rooms; at least two each way
    std::set<MazeCell> tokenSpots;
    int startRow, exitRow;                                          // rooms, counted from the top
    MazeDifficulty difficulty = MazeDifficulty::Custom;
    DistractorDifficulty distractorDifficulty = DistractorDifficulty::Auto;
    int seed = 0;

    MazeDesign(int pathCols, int pathRows);                         // all hedge
    static std::optional<MazeDesign> FromConfig(const MazeLevelConfig& level);
    MazeLevelConfig ToConfig(int levelId, const std::string& layoutId);

    MazeCell StartRoom() const { return {1, 2 * startRow + 1}; }
    MazeCell ExitRoom() const { return {2 * pathCols - 1, 2 * exitRow + 1}; }
    bool IsInside(MazeCell cell) const { return cell.x >= 0 && cell.y >= 0 && cell.x <= 2 * pathCols && cell.y <= 2 * pathRows; }
    bool IsOpen(MazeCell cell) const { return IsInside(cell) && rows[size_t(cell.y)][size_t(cell.x)] != '#'; }
    void Open(MazeCell cell) { rows[size_t(cell.y)][size_t(cell.x)] = '.'; }

    void OpenRooms();
    /// Opens both gates with the rooms behind them, and drops numbers that stand in a hedge.
    void KeepEndsOpen();

    std::set<MazeCell> ReachableCells(std::optional<MazeCell> blocked = {}) const;
    bool BlocksOnlyPath(MazeCell cell) const;
    bool IsSafeTokenCell(MazeCell cell, const std::set<MazeCell>& reachable) const;
    std::vector<MazeCell> SafeRooms() const;
    std::vector<std::string> Validate() const;                      // what is wrong with it

private:
    std::vector<std::string> rows;
};

namespace MazeGenerator {

struct Settings {
    int pathCols = 7, pathRows = 5;
    float complexity = 0.5f;                                        // 0 to 1: the higher, the fewer ways round
    int tokenSpotCount = 9;
    DistractorDifficulty distractor = DistractorDifficulty::Auto;
    MazeDifficulty difficulty = MazeDifficulty::Custom;

    static Settings ForDifficulty(MazeDifficulty difficulty);
};

/// The same seed makes the same maze.
MazeDesign Generate(const Settings& settings, int seed);

template <class List>
void Shuffle(List& list, RandomSource& random)
{
    for (int i = int(list.size()) - 1; i > 0; --i) std::swap(list[size_t(i)], list[size_t(random.Whole(0, i + 1))]);
}

}
