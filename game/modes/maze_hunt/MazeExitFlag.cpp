/*
 * Places the flag and its arrow out of sight, shows them when unlocked, and raises OnExitReached
 * once per Setup when a reported place comes within reach. Setup must come first, as it supplies
 * the place that the distance is measured from.
 */
#include "game/modes/maze_hunt/MazeExitFlag.h"

REGISTER(MazeExitFlag)

static constexpr float FLAG_ANIM_SCALE = 1.15f;

void MazeExitFlag::Setup(const MazeGrid& grid)
{
    unlocked = reached = false;
    flagLocalPos = {grid.exitZone.x + grid.exitZone.width - 30, grid.LatticeCellCenter(grid.exitCell).y + 14};
    StopTweens(flagRect);
    flagRect->position = flagLocalPos + Vec3{-20, -44};             // there stands its foot
    flagRect->Hide();
    gateArrow->position = flagLocalPos + Vec3{-100, -15};
    gateArrow->Hide();
}

void MazeExitFlag::Unlock()
{
    // A second call must not shrink the flag and start its growth again.
    if (std::exchange(unlocked, true)) return;
    gateArrow->Show();
    flagRect->Show();
    flagRect->scale = {};
    Scale(flagRect, Vec3{1, 1, 1} * FLAG_ANIM_SCALE, 0.4f).By(OutBack).Then([this] {
        Scale(flagRect, Vec3{1, 1, 1} * (FLAG_ANIM_SCALE * 1.12f), 0.5f).By(InOutSine).Swing();
    });
}

void MazeExitFlag::HandlePomboMoved(Vec3 place)
{
    if (!unlocked || reached || (place - flagLocalPos).Length() > reachRadius) return;
    // Set before the event is raised, so that a move reported by a listener cannot raise it twice.
    reached = true;
    StopTweens(flagRect);
    flagRect->scale = Vec3{1, 1, 1} * FLAG_ANIM_SCALE;
    gateArrow->Hide();
    OnExitReached.Raise();
}
