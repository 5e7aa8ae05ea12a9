#pragma once
#include "game/modes/maze_hunt/MazeLevels.h"

/// A column and a row, counted from the upper left corner.
struct MazeCell {
    int x = 0, y = 0;
    auto operator<=>(const MazeCell&) const = default;
    friend MazeCell operator+(MazeCell a, MazeCell b) { return {a.x + b.x, a.y + b.y}; }
};

/// The shortest way to the first place that is a goal, both ends included; none when it cannot be reached. Of equal ones it is the one
/// that goes right first, then left, then down.
std::vector<MazeCell> FindWay(MazeCell from, const std::function<bool(MazeCell)>& isOpen, const std::function<bool(MazeCell)>& isGoal);

/// Where hedges and ways of a maze are. Places are counted from its lower left corner; cells are those of the layout, lines included.
class MazeGrid {
public:
    static constexpr float ZONE_DEPTH = 80;                         // of the strips outside, before the way in and behind the way out

    int latticeCols = 0, latticeRows = 0;
    float wallThickness = 0, cellWidth = 0, cellHeight = 0, width = 0, height = 0;
    MazeCell startCell, exitCell;
    std::vector<MazeCell> tokenSpots;
    Rect entranceZone, exitZone;

    /// None, and an error in the log, when the layout cannot be used.
    static std::shared_ptr<const MazeGrid> Parse(const MazeLevelConfig& level, float width, float height, float wallThickness);
    /// Why it cannot be solved; nothing when it can.
    std::vector<std::string> Validate() const;

    bool IsInside(MazeCell cell) const { return cell.x >= 0 && cell.y >= 0 && cell.x < latticeCols && cell.y < latticeRows; }
    bool IsWall(MazeCell cell) const { return IsInside(cell) && rows[size_t(cell.y)][size_t(cell.x)] == '#'; }
    bool IsOpen(MazeCell cell) const { return IsInside(cell) && !IsWall(cell); }

    Rect LatticeCellRect(MazeCell cell) const;
    Vec3 LatticeCellCenter(MazeCell cell) const;
    MazeCell LocalToLattice(Vec3 place) const;                      // outside it is the cell beside
    bool IsPointWalkable(Vec3 place) const;
    bool IsDiscWalkable(Vec3 middle, float radius) const;

private:
    MazeCell CellAt(Vec3 place) const;

    std::vector<std::string> rows;
};
