#pragma once
#include "game/modes/maze_hunt/MazeGrid.h"

/// Plants the hedges of a maze, and puts an arrow before its way in.
class MazeGridBuilder : public Component {
public:
    /// None when the layout cannot be used; what grew there before then stays.
    std::shared_ptr<const MazeGrid> Build(const MazeLevelConfig& level, const MazeWallSpriteSet& sprites);

private:
    void Bind(Binder& b) override
    {
        b("mazeRoot", mazeRoot)("wallContainer", wallContainer)("entranceArrow", entranceArrow)("wallThickness", wallThickness);
    }
    void BuildWalls(const MazeGrid& grid, const MazeWallSpriteSet& sprites);
    Rect WallDrawRect(const MazeGrid& grid, MazeCell cell) const;

    Ref<Object> mazeRoot, wallContainer, entranceArrow;
    float wallThickness = 40;
};
