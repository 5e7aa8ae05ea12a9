#include "game/modes/maze_hunt/MazeMovement.h"
#include "game/frame/gameInputController.h"
#include "game/gameplay/Dragged.h"

REGISTER(MazeMovementController)

void MazeMovement::Setup(std::shared_ptr<const MazeGrid> maze, Vec3 start)
{
    grid = maze;
    pombo->position = start;
    animator->FaceFront();
    SetMovementEnabled(false);
}

void MazeMovement::SetMovementEnabled(bool on, bool isAtGoal)
{
    movementEnabled = on;
    if (on) return;
    activePointerId.reset();
    Halt(isAtGoal);
}

void MazeMovement::GoTo(Vec3 place)
{
    Vec3 step = place - PomboPosition();
    pombo->position = place;
    animator->SetMotion(step);
    OnMoved.Raise(place);
}

// ---- the finger

void MazeMovement::OnPress(Pointer& finger)
{
    Vec3 place = finger.In(*mazeRoot);
    if (!movementEnabled || MazeMovement::IsBusy() || !gameInputController::Instance->canInput || !MayBegin(place)) return;
    activePointerId = finger.finger;
    rests = true;
    OnDragStarted.Raise();
    Begin(place);
}

void MazeMovement::OnDrag(Pointer& finger)
{
    if (finger.finger != activePointerId && !IsBusy()) OnPress(finger);         // it came too early, or has just stopped him
    if (finger.finger != activePointerId || (rests && HasOnlySlipped(finger, *object))) return;
    if (std::exchange(rests, false)) OnDragStarted.Raise();
    Lead(finger.In(*mazeRoot));
}

void MazeMovement::OnRelease(Pointer& finger)
{
    if (finger.finger != activePointerId) return;
    activePointerId.reset();
    OnInteractionEnded.Raise();
    LetGo(finger.In(*mazeRoot));
}

/// Nobody tells of a finger that gets lost while the gate closes.
void MazeMovement::EachFrame()
{
    auto isIts = [this](auto& touch) { return touch.finger == activePointerId; };
    if (!activePointerId || (Pointers::IsEnabled() && std::ranges::any_of(Pointers::Touches(), isIts))) return;
    activePointerId.reset();
    Halt(false);
    OnInteractionEnded.Raise();
}

// ---- he follows it at once

void MazeMovementController::Lead(Vec3 finger)
{
    Vec3 at = PomboPosition();
    for (int steps = 0; steps < 400; ++steps) {
        Vec3 way = finger - at;
        float distance = way.Length();
        if (distance < 0.5f) break;
        Vec3 next = at + way * (std::min(subStep, distance) / distance);
        Vec3 best = at;
        for (Vec3 option : {next, Vec3{next.x, at.y}, Vec3{at.x, next.y}}) {
            if (!grid->IsDiscWalkable(option, characterRadius)) continue;
            best = option;
            break;
        }
        if ((best - at).Length() < 0.1f) break;
        at = best;
    }
    if ((at - PomboPosition()).Length() < 0.03f) return;
    trail->AddPoint(at);
    GoTo(at);
}
