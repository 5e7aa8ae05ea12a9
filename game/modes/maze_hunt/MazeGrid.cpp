/*
 * Turns a level's letters into a grid with measures and answers where one can walk. Parse works
 * out the sizes of cells and the strips at both gates; the other methods convert between cells and
 * places or test them. Cells count downwards and places upwards, so each conversion turns the
 * height round. FindWay is a breadth-first search that knows only the two tests it is given.
 */
#include "game/modes/maze_hunt/MazeGrid.h"
#include <deque>
#include <map>

std::vector<MazeCell> FindWay(MazeCell from, const std::function<bool(MazeCell)>& isOpen, const std::function<bool(MazeCell)>& isGoal)
{
    // Serves both as the way back and as the list of cells already seen. The start is its own
    // forerunner, and the walk back ends there.
    std::map<MazeCell, MazeCell> before{{from, from}};
    for (std::deque<MazeCell> next{from}; !next.empty(); next.pop_front()) {
        MazeCell at = next.front();
        if (isGoal(at)) {
            std::vector<MazeCell> way{at};
            while (way.back() != from) way.push_back(before[way.back()]);
            std::ranges::reverse(way);
            return way;
        }
        // A cell is entered only the first time it is met, which is by a shortest way; the order
        // of these steps settles ties.
        for (MazeCell step : {MazeCell{1, 0}, {-1, 0}, {0, 1}, {0, -1}})
            if (isOpen(at + step) && before.emplace(at + step, at).second) next.push_back(at + step);
    }
    return {};
}

// ---- out of a layout

std::shared_ptr<const MazeGrid> MazeGrid::Parse(const MazeLevelConfig& level, float width, float height, float wallThickness)
{
    auto& rows = level.layoutRows;
    if (rows.size() < 3 || rows.size() % 2 == 0) {
        Log::Fail("[MazeGrid.Parse] Layout '" + level.layoutId + "' must have an odd number (>=3) of rows.");
        return {};
    }
    auto grid = std::make_shared<MazeGrid>();
    auto& g = *grid;
    g.rows = rows;
    g.latticeCols = int(rows[0].size()), g.latticeRows = int(rows.size());
    g.wallThickness = wallThickness, g.width = width, g.height = height;
    int cols = (g.latticeCols - 1) / 2, lines = (g.latticeRows - 1) / 2;
    // Seven cells have eight walls: 780 wide with walls of 10 leaves 700, so 100 for each cell.
    g.cellWidth = (width - float(cols + 1) * wallThickness) / float(cols);
    g.cellHeight = (height - float(lines + 1) * wallThickness) / float(lines);
    g.startCell = {1, lines / 2 * 2 + 1}, g.exitCell = {2 * cols - 1, lines / 2 * 2 + 1};
    for (int r = 0; r < g.latticeRows; ++r) {
        auto& row = rows[size_t(r)];
        if (int(row.size()) != g.latticeCols) {
            Log::Fail("[MazeGrid.Parse] Layout '" + level.layoutId + "' row " + std::to_string(r) + " length "
                + std::to_string(row.size()) + " != " + std::to_string(g.latticeCols) + ".");
            return {};
        }
        for (int c = 0; c < g.latticeCols; ++c) {               // a gate stands in the border, its cell beside it
            // With seven columns, a gate at column 0 gives cell 1 and one at column 14 gives cell
            // 13.
            MazeCell cell{std::clamp((c - 1) / 2, 0, cols - 1) * 2 + 1, (r - 1) / 2 * 2 + 1};
            if (row[size_t(c)] == 'o') g.tokenSpots.push_back({c, r});
            if (row[size_t(c)] == 'S') g.startCell = cell;
            if (row[size_t(c)] == 'X') g.exitCell = cell;
        }
    }
    constexpr float inside = 4;                                     // so far the strips reach into the first and the last cell
    // Worked out only now, since the letters may have moved both cells. Each strip runs through
    // the border wall and overlaps the cell behind it, so there is no gap on the way through the
    // gate.
    g.entranceZone = {-ZONE_DEPTH, g.LatticeCellRect(g.startCell).y, wallThickness + ZONE_DEPTH + inside, g.cellHeight};
    g.exitZone = {width - wallThickness - inside, g.LatticeCellRect(g.exitCell).y, wallThickness + ZONE_DEPTH + inside, g.cellHeight};
    return grid;
}

static std::string Text(MazeCell cell) { return '(' + std::to_string(cell.x) + ", " + std::to_string(cell.y) + ')'; }

std::vector<std::string> MazeGrid::Validate() const
{
    auto isReached = [&](MazeCell goal) {
        return !FindWay(startCell, [&](MazeCell cell) { return IsOpen(cell); }, [&](MazeCell cell) { return cell == goal; }).empty();
    };
    // Counts in rooms from zero, so cell 13, 5 reads as 6, 2. Number spots are reported as plain
    // cells instead, because they may lie between rooms.
    auto path = [](MazeCell cell) { return Text({cell.x / 2, cell.y / 2}); };
    std::vector<std::string> problems;
    if (!isReached(exitCell)) problems.push_back("Exit cell " + path(exitCell) + " not reachable from start " + path(startCell) + ".");
    for (auto spot : tokenSpots)
        if (IsWall(spot)) problems.push_back("Token spot " + Text(spot) + " is on a wall.");
        else if (!isReached(spot)) problems.push_back("Token spot " + Text(spot) + " not reachable from start.");
    return problems;
}

// ---- places

Rect MazeGrid::LatticeCellRect(MazeCell cell) const
{
    auto start = [&](int line, float size) { return (wallThickness + size) * float(line / 2) + (line % 2 ? wallThickness : 0); };
    float wide = cell.x % 2 ? cellWidth : wallThickness, high = cell.y % 2 ? cellHeight : wallThickness;
    return {start(cell.x, cellWidth), height - start(cell.y, cellHeight) - high, wide, high};
}

Vec3 MazeGrid::LatticeCellCenter(MazeCell cell) const { return LatticeCellRect(cell).Middle(); }

MazeCell MazeGrid::CellAt(Vec3 place) const
{
    auto line = [&](float at, float size) {
        int pair = int(at / (wallThickness + size));
        return 2 * pair + (at - float(pair) * (wallThickness + size) >= wallThickness);
    };
    return {line(place.x, cellWidth), line(height - place.y, cellHeight)};
}

MazeCell MazeGrid::LocalToLattice(Vec3 place) const
{
    // Left and right are settled first, at whatever height, so that someone in a strip counts as
    // being in the cell at that gate. Clamping then deals with places above and below.
    if (place.x < 0) return startCell;
    if (place.x >= width) return exitCell;
    auto [x, y] = CellAt(place);
    return {std::clamp(x, 0, latticeCols - 1), std::clamp(y, 0, latticeRows - 1)};
}

bool MazeGrid::IsPointWalkable(Vec3 place) const
{
    // The strips come first, as they reach beyond the rectangle tested next.
    if (entranceZone.Contains(place) || exitZone.Contains(place)) return true;
    return Rect{0, 0, width, height}.Contains(place) && IsOpen(CellAt(place));
}

bool MazeGrid::IsDiscWalkable(Vec3 middle, float radius) const
{
    // The middle and the four outermost points stand for the disc. In a cell from 10 to 110 with
    // hedges on both sides, a radius of 20 keeps the middle between 30 and 90.
    for (Vec3 side : {Vec3{}, {-radius, 0}, {radius, 0}, {0, -radius}, {0, radius}})
        if (!IsPointWalkable(middle + side)) return false;
    return true;
}
