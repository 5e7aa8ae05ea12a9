#pragma once
#include "game/modes/maze_hunt/MazeGrid.h"

/// The flag behind the way out. It rises once all numbers are found, and whoever comes to it is through.
class MazeExitFlag : public Component {
public:
    Event<> OnExitReached;

    void Setup(const MazeGrid& grid);
    void Unlock();
    void HandlePomboMoved(Vec3 place);

private:
    void Bind(Binder& b) override { b("flagRect", flagRect)("gateArrow", gateArrow)("reachRadius", reachRadius); }

    Ref<Object> flagRect, gateArrow;
    float reachRadius = 46;
    Vec3 flagLocalPos;
    bool unlocked = false, reached = false;
};
