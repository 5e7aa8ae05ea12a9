/*
 * Turns a level's text layout into a MazeGrid and plants one image in wallContainer for each wall
 * cell, its picture chosen by which of the four neighbours are walls too. The images are reused
 * from level to level: more are added when a maze needs them, and those left over are hidden. The
 * grid is not kept here but handed to the caller.
 */
#include "game/modes/maze_hunt/MazeGridBuilder.h"

REGISTER(MazeGridBuilder)

static constexpr float BAND_FRACTION = 0.6328125f;                  // a hedge is drawn wider than it is, for its leaves
static constexpr float FACE_CENTER_OFFSET = 0.06640625f;            // and lower, for its front

std::shared_ptr<const MazeGrid> MazeGridBuilder::Build(const MazeLevelConfig& level, const MazeWallSpriteSet& sprites)
{
    auto grid = MazeGrid::Parse(level, mazeRoot->size.x, mazeRoot->size.y, wallThickness);
    if (!grid) return {};
    // Problems found here are only logged; the maze is still built.
    for (auto& problem : grid->Validate()) Log::Fail("[MazeGridBuilder.Build] Layout '" + level.layoutId + "': " + problem);
    BuildWalls(*grid, sprites);
    // left of Pombo, who waits at the gate
    entranceArrow->position = {grid->entranceZone.x - 28, grid->LatticeCellCenter(grid->startCell).y};
    return grid;
}

/// From the top row down, so that a hedge stands before the one behind it.
void MazeGridBuilder::BuildWalls(const MazeGrid& grid, const MazeWallSpriteSet& sprites)
{
    auto& pieces = wallContainer->Children();
    size_t used = 0;
    for (int y = 0; y < grid.latticeRows; ++y) {
        for (int x = 0; x < grid.latticeCols; ++x) {
            MazeCell cell{x, y};
            if (!grid.IsWall(cell)) continue;
            // A wall above counts 1, right 2, below 4, left 8; the bit doubles whether or not a
            // wall is there. A piece with walls only left and right gets 2 + 8 = 10.
            int mask = 0, bit = 1;
            for (MazeCell side : {MazeCell{0, -1}, {1, 0}, {0, 1}, {-1, 0}}) mask += grid.IsWall(cell + side) * std::exchange(bit, 2 * bit);
            if (used == pieces.size()) {
                Object& made = wallContainer->AddChild("Wall_" + std::to_string(used));
                made.anchor = {{0, 0}, {0, 0}}, made.pivot = {0, 0};
                made.Add<Image>().takesTaps = false;
            }
            Object& piece = *pieces[used++];
            Rect area = WallDrawRect(grid, cell);
            piece.position = {area.x, area.y}, piece.size = {area.width, area.height};
            piece.Get<Image>()->sprite = sprites.GetSprite(mask);
            piece.Show();
        }
    }
    for (; used < pieces.size(); ++used) pieces[used]->Hide();
}

Rect MazeGridBuilder::WallDrawRect(const MazeGrid& grid, MazeCell cell) const
{
    Rect area = grid.LatticeCellRect(cell);
    Vec3 middle = grid.LatticeCellCenter(cell);
    // With a thickness of 40 the band is about 63.2, and a piece on an even row sinks by about
    // 4.2. On odd columns and rows the lattice cell's own size is kept.
    float band = wallThickness / BAND_FRACTION;
    if (cell.x % 2 == 0) area.width = band;
    if (cell.y % 2 == 0) area.height = band, middle.y -= band * FACE_CENTER_OFFSET;
    return {middle.x - area.width / 2, middle.y - area.height / 2, area.width, area.height};
}
