// make_mazes > content/maze_hunt/Levels/MazeLevels.json
// Mazes whose gates stand where the lawn has its ways, and in which no number stands in the way to another one or out.
#include "game/modes/maze_hunt/MazeDesign.h"
#include <iostream>

// Prints maze levels as JSON. main draws mazes from rising seeds, FindRoom greedily places tokens
// in shuffled rooms, and IsFree accepts a placement only if the exit and each token can be reached
// without crossing another token.
static bool IsFree(const MazeDesign& design)
{
    auto isReached = [&](MazeCell goal) {
        // The goal is exempt, since it is usually a token spot itself.
        auto isOpen = [&](MazeCell cell) { return design.IsOpen(cell) && (cell == goal || !design.tokenSpots.contains(cell)); };
        return !FindWay(design.StartRoom(), isOpen, [&](MazeCell cell) { return cell == goal; }).empty();
    };
    return isReached(design.ExitRoom()) && std::ranges::all_of(design.tokenSpots, isReached);
}

static bool FindRoom(MazeDesign& design, size_t spots)
{
    RandomSource random(static_cast<std::uint64_t>(design.seed));
    auto rooms = design.SafeRooms();
    MazeGenerator::Shuffle(rooms, random);
    design.tokenSpots.clear();
    for (MazeCell room : rooms) {
        design.tokenSpots.insert(room);
        // A new token can also cut off earlier ones, so the whole set is tested again.
        if (!IsFree(design)) design.tokenSpots.erase(room);
        if (design.tokenSpots.size() == spots) return true;
    }
    return false;
}

int main()
{
    MazeLevelsDatabase all;
    // Rejected mazes use up seeds too, and Medium continues where Easy stopped, so no seed
    // repeats.
    int seed = 0;
    for (auto [difficulty, count] : {std::pair{MazeDifficulty::Easy, 14}, {MazeDifficulty::Medium, 10}}) {
        auto settings = MazeGenerator::Settings::ForDifficulty(difficulty);
        for (int made = 0; made < count;) {
            auto design = MazeGenerator::Generate(settings, ++seed);
            if (design.startRow != design.pathRows / 2 || design.exitRow != design.pathRows / 2 || !FindRoom(design, 9)) continue;
            // Numbering runs across difficulties: Easy gets 1 to 14, Medium 15 to 24.
            int number = int(all.levels.size()) + 1;
            all.levels.push_back(design.ToConfig(number, "M" + std::to_string(number)));
            ++made;
        }
    }
    std::cout << all.ToJson();
}
