/*
 * Holds a maze as rows of letters in which rooms lie on odd columns and lines, with the hedges
 * between them on even ones. Generate opens the rooms and gates, carves a maze, opens some dead
 * ends and then places the numbers; FromConfig and ToConfig translate to and from a level. The
 * checks flood the maze from the start with FindWay, and both Validate and the placing of numbers
 * rest on them.
 */
#include "game/modes/maze_hunt/MazeDesign.h"

// Seven by five rooms make 15 by 11 letters, with both gates at room row 2. Members are set up in
// the order of their declaration, so pathCols and pathRows must stay declared ahead of startRow,
// exitRow and rows.
MazeDesign::MazeDesign(int cols, int lines) : pathCols(std::max(cols, 2)), pathRows(std::max(lines, 2)),
    startRow(pathRows / 2), exitRow(pathRows / 2),
    rows(size_t(2 * pathRows + 1), std::string(size_t(2 * pathCols + 1), '#')) {}

void MazeDesign::OpenRooms()
{
    for (int y = 1; y < 2 * pathRows; y += 2)
        for (int x = 1; x < 2 * pathCols; x += 2) Open({x, y});
}

void MazeDesign::KeepEndsOpen()
{
    // The rows are public and may hold anything, while Open does not check its cell, so they are
    // brought into range first.
    startRow = std::clamp(startRow, 0, pathRows - 1), exitRow = std::clamp(exitRow, 0, pathRows - 1);
    for (MazeCell cell : {StartRoom(), StartRoom() + MazeCell{-1, 0}, ExitRoom(), ExitRoom() + MazeCell{1, 0}}) Open(cell);
    // After the opening, so that a number in a room that has just been opened is kept.
    std::erase_if(tokenSpots, [this](MazeCell spot) { return !IsOpen(spot); });
}

// ---- what can be reached

std::set<MazeCell> MazeDesign::ReachableCells(std::optional<MazeCell> blocked) const
{
    std::set<MazeCell> reached;
    auto isFree = [&](MazeCell cell) { return IsOpen(cell) && cell != blocked; };
    // The goal test notes each cell and then says no, so the search never stops early and visits
    // everything it can. FindWay does not ask whether its first cell is open, hence the check
    // before it.
    if (isFree(StartRoom())) FindWay(StartRoom(), isFree, [&](MazeCell cell) { return reached.insert(cell), false; });
    return reached;
}

/// A number there would stand on every way out.
bool MazeDesign::BlocksOnlyPath(MazeCell cell) const
{
    // If the exit is cut off already, this is true for every open cell except the two end rooms,
    // and no room counts as safe.
    return cell != StartRoom() && cell != ExitRoom() && IsOpen(cell) && !ReachableCells(cell).contains(ExitRoom());
}

bool MazeDesign::IsSafeTokenCell(MazeCell cell, const std::set<MazeCell>& reachable) const
{
    // The last test floods the whole maze again, so the cheap ones go before it.
    return cell != StartRoom() && cell != ExitRoom() && reachable.contains(cell) && !BlocksOnlyPath(cell);
}

std::vector<MazeCell> MazeDesign::SafeRooms() const
{
    std::vector<MazeCell> safe;
    auto reachable = ReachableCells();
    for (int y = 1; y < 2 * pathRows; y += 2)
        for (int x = 1; x < 2 * pathCols; x += 2)
            if (IsSafeTokenCell({x, y}, reachable)) safe.push_back({x, y});
    return safe;
}

std::vector<std::string> MazeDesign::Validate() const
{
    std::vector<std::string> problems;
    auto reachable = ReachableCells();
    if (!reachable.contains(ExitRoom())) problems.push_back("Exit is walled off from the start.");
    // Each number is reported once, for the first reason that fits.
    for (MazeCell spot : tokenSpots) {
        if (!IsOpen(spot)) problems.push_back("A number is sitting on a wall.");
        else if (!reachable.contains(spot)) problems.push_back("A number can't be reached from the start.");
        else if (BlocksOnlyPath(spot)) problems.push_back("A number blocks the only path — clear a wall so there's a way around it.");
    }
    if (tokenSpots.size() < 4) problems.push_back("Only " + std::to_string(tokenSpots.size()) + " number spot(s) — place at least 4.");
    return problems;
}

// ---- as a level

MazeLevelConfig MazeDesign::ToConfig(int levelId, const std::string& layoutId)
{
    // Changes the design itself, not just the text, and has to run before the rows are copied. It
    // also leaves only numbers on open cells, so the writing below stays within the rows.
    KeepEndsOpen();
    auto text = rows;
    for (MazeCell spot : tokenSpots) text[size_t(spot.y)][size_t(spot.x)] = 'o';
    text[size_t(StartRoom().y)].front() = 'S';
    text[size_t(ExitRoom().y)].back() = 'X';
    return {levelId, layoutId, text, {}, difficulty, distractorDifficulty, seed};
}

std::optional<MazeDesign> MazeDesign::FromConfig(const MazeLevelConfig& level)
{
    auto& text = level.layoutRows;
    // Lines and rooms alternate with a line at both ends, so both counts must be odd. An empty
    // first row fails here too, as zero is even.
    if (text.size() < 3 || text.size() % 2 == 0 || text[0].size() % 2 == 0) return {};
    // A text with 3 rows holds one row of rooms, which the constructor raises to two. What is
    // added stays hedge, apart from what KeepEndsOpen opens.
    MazeDesign design(int(text[0].size() - 1) / 2, int(text.size() - 1) / 2);
    for (int y = 0; y < int(text.size()); ++y) {
        if (text[size_t(y)].size() != text[0].size()) return {};
        for (int x = 0; x < int(text[0].size()); ++x) {
            char letter = text[size_t(y)][size_t(x)];
            if (letter != '#') design.Open({x, y});
            if (letter == 'o') design.tokenSpots.insert({x, y});
            if (letter == 'S') design.startRow = (y - 1) / 2;
            if (letter == 'X') design.exitRow = (y - 1) / 2;
        }
    }
    design.difficulty = level.difficulty, design.distractorDifficulty = level.distractorDifficulty, design.seed = level.generationSeed;
    design.KeepEndsOpen();
    return design;
}

// ---- by chance

namespace MazeGenerator {

using Steps = std::array<MazeCell, 4>;
static constexpr Steps steps{{{2, 0}, {-2, 0}, {0, 2}, {0, -2}}};   // from room to room

Settings Settings::ForDifficulty(MazeDifficulty difficulty)
{
    switch (difficulty) {
    case MazeDifficulty::Easy: return {.complexity = 0.15f, .tokenSpotCount = 6, .distractor = DistractorDifficulty::Far, .difficulty = difficulty};
    case MazeDifficulty::Medium: return {.complexity = 0.5f, .tokenSpotCount = 9, .distractor = DistractorDifficulty::Mixed,
        .difficulty = difficulty};
    case MazeDifficulty::Hard: return {.complexity = 0.9f, .tokenSpotCount = 12, .distractor = DistractorDifficulty::Near, .difficulty = difficulty};
    default: return {};
    }
}

static MazeCell Between(MazeCell room, MazeCell step) { return room + MazeCell{step.x / 2, step.y / 2}; }

/// Exactly one way leads from any room to any other.
static void Carve(MazeDesign& design, RandomSource& random)
{
    // Walks at random into rooms not yet visited and steps back along the trail when there are
    // none, until the trail is used up. It opens only the hedges between, so OpenRooms must have
    // run; 35 rooms need 34 openings.
    Steps ways = steps;
    std::vector<MazeCell> trail{{2 * random.Whole(0, design.pathCols) + 1, 2 * random.Whole(0, design.pathRows) + 1}};
    std::set<MazeCell> visited{trail.front()};
    while (!trail.empty()) {
        MazeCell room = trail.back();
        Shuffle(ways, random);
        auto way = std::ranges::find_if(ways, [&](MazeCell step) { return design.IsInside(room + step) && !visited.contains(room + step); });
        if (way == ways.end()) { trail.pop_back(); continue; }
        design.Open(Between(room, *way));
        visited.insert(room + *way);
        trail.push_back(room + *way);
    }
}

/// Opens dead ends, so that there are ways round.
static void Braid(MazeDesign& design, RandomSource& random, float chance)
{
    Steps ways = steps;
    for (int y = 1; y < 2 * design.pathRows; y += 2) {
        for (int x = 1; x < 2 * design.pathCols; x += 2) {
            MazeCell room{x, y};
            auto isOpen = [&](MazeCell step) { return design.IsInside(room + step) && design.IsOpen(Between(room, step)); };
            // A gate does not count as an open side, because the step through it leads outside.
            // The chance is drawn for dead ends alone, so this order is part of what a seed
            // produces.
            if (std::ranges::count_if(ways, isOpen) != 1 || random.Fraction(0, 1) > chance) continue;
            Shuffle(ways, random);
            auto way = std::ranges::find_if(ways, [&](MazeCell step) { return design.IsInside(room + step) && !isOpen(step); });
            if (way != ways.end()) design.Open(Between(room, *way));
        }
    }
}

static void PlaceTokens(MazeDesign& design, RandomSource& random, int count)
{
    auto rooms = design.SafeRooms();
    Shuffle(rooms, random);
    // At least four are wanted, as in Validate, but a maze with fewer safe rooms gets fewer.
    rooms.resize(std::min(rooms.size(), size_t(std::max(4, count))));
    design.tokenSpots = {rooms.begin(), rooms.end()};
}

MazeDesign Generate(const Settings& settings, int seed)
{
    RandomSource random(static_cast<std::uint64_t>(seed));
    MazeDesign design(settings.pathCols, settings.pathRows);
    design.difficulty = settings.difficulty, design.distractorDifficulty = settings.distractor, design.seed = seed;
    // All chance comes from one source, so adding or moving a draw gives every seed a different
    // maze.
    design.startRow = random.Whole(0, design.pathRows);
    design.exitRow = random.Whole(0, design.pathRows);
    design.OpenRooms();
    design.KeepEndsOpen();
    Carve(design, random);
    // Complexity 0.15 opens a dead end with a chance of 0.85, and 0.9 with a chance of 0.1.
    Braid(design, random, std::clamp(1 - settings.complexity, 0.0f, 1.0f));
    // Last, because which rooms are safe depends on the finished hedges and both gates.
    PlaceTokens(design, random, settings.tokenSpotCount);
    return design;
}

}
