/*
 * Supplies the mazes and the hedge pictures. Load reads both from the pack and falls back to four
 * built-in layouts when the level text is not there; ToJson writes levels under the same keys that
 * Load reads. A hedge picture is found by its mask of neighbouring walls, the number
 * MazeGridBuilder works out.
 */
#include "game/modes/maze_hunt/MazeLevels.h"
#include "kit/files/pack.h"
#include <nlohmann/json.hpp>

static constexpr auto file = "Levels/MazeLevels", hedge = "maze_hunt/hedge_";

Sprite MazeWallSpriteSet::GetSprite(int mask) const
{
    // A mask out of range gives no sprite, while a missing picture within it is replaced by the
    // last one.
    if (mask < 0 || mask >= int(byMask.size())) return {};
    return byMask[size_t(mask)] ? byMask[size_t(mask)] : byMask.back();
}

// Counting starts at 1: a set is complete even without a picture for a hedge that has no
// neighbours.
bool MazeWallSpriteSet::IsComplete() const { return std::all_of(byMask.begin() + 1, byMask.end(), [](auto& sprite) { return bool(sprite); }); }

MazeLevelsDatabase MazeLevelsDatabase::Load(const Pack& pack)
{
    auto text = pack.Has(file) ? pack.Read(file) : std::nullopt;
    if (!text) return CreateDefault();
    MazeLevelsDatabase all;
    // The fallback is for absent text only. Text that is not valid JSON throws here.
    for (auto& level : nlohmann::json::parse(*text)) {
        all.levels.push_back({level["levelId"], level["layoutId"], level["layoutRows"], level["wrongNumberPool"],
                              Binder::Parse<MazeDifficulty>(level["difficulty"]),
                              Binder::Parse<DistractorDifficulty>(level["distractorDifficulty"]), level["generationSeed"]});
    }
    // The number in the picture's name is the mask itself, so mask 10 takes hedge_10.
    for (size_t mask = 0; mask < all.wallSprites.byMask.size(); ++mask) all.wallSprites.byMask[mask] = pack.FindSprite(hedge + std::to_string(mask));
    return all;
}

std::string MazeLevelsDatabase::ToJson() const
{
    std::string text;
    for (auto& level : levels) {
        // The ordered kind keeps the keys in the order written here.
        nlohmann::ordered_json json{{"levelId", level.levelId}, {"layoutId", level.layoutId},
            {"difficulty", Names(level.difficulty)[size_t(level.difficulty)]},
            {"distractorDifficulty", Names(level.distractorDifficulty)[size_t(level.distractorDifficulty)]}, {"generationSeed", level.generationSeed},
            {"wrongNumberPool", level.wrongNumberPool}};
        auto head = json.dump();
        // The closing brace is taken off so that the rows can be added by hand, each on its own
        // line, and the maze can be seen in the file. The rows go in unescaped, so they must hold
        // no quotes or backslashes.
        head.pop_back();
        text += (text.empty() ? "[\n" : ",\n") + head + ",\"layoutRows\":[";
        for (auto& row : level.layoutRows) text += (&row == &level.layoutRows.front() ? "\n  \"" : ",\n  \"") + row + '"';
        text += "]}";
    }
    return text + "\n]\n";
}

MazeLevelsDatabase MazeLevelsDatabase::CreateDefault()
{
    // Eleven rows of fifteen characters each. S stands on the left edge and X on the right, both
    // in the sixth row.
    static const std::vector<std::string> layouts[] = {
        {"###############",
         "#.......#....o#",
         "#...###.#.#...#",
         "#o.o#o#...#..o#",
         "###.#.###.#.###",
         "S...#....o#...X",
         "#.#####.###...#",
         "#.#o#o#.#o....#",
         "#.#.#.#.#..####",
         "#...#...#.#...#",
         "###############"},
        {"###############",
         "#o....#..o#..o#",
         "#.###.#.#.#.#.#",
         "#.#o..#.#o..#.#",
         "#.#.###.#.###.#",
         "S...#..o..#...X",
         "#.###.###.#.###",
         "#.#o..#.....#o#",
         "#.#.###.#####.#",
         "#....o#.......#",
         "###############"},
        {"###############",
         "#..o#....o#..o#",
         "#.#.#.###.#.#.#",
         "#.#o..#o..#.#o#",
         "#.#####.#.#.#.#",
         "S.......#o..#.X",
         "###.#####.###.#",
         "#...#..o..#...#",
         "#.#.#.###.#.#.#",
         "#.#...#.....#o#",
         "###############"},
        {"###############",
         "#o....#....o#.#",
         "#.###.###.#.#.#",
         "#..o#...#o#...#",
         "#.#.###.#.###.#",
         "S.#o..#....o#.X",
         "#.#.#.###.#.#.#",
         "#o..#..o#.#...#",
         "###.###.#.#.#.#",
         "#.....#o....#o#",
         "###############"}};
    MazeLevelsDatabase all;
    for (auto& rows : layouts) {
        // Numbers follow from what is already in the list: the first maze is 1 and "L01", the
        // fourth 4 and "L04". Fields not named below keep their defaults.
        int number = int(all.levels.size()) + 1;
        all.levels.push_back({.levelId = number, .layoutId = "L0" + std::to_string(number), .layoutRows = rows});
    }
    return all;
}
