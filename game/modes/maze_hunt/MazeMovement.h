#pragma once
#include "game/modes/maze_hunt/MazeGrid.h"
#include "game/modes/maze_hunt/MazeTrail.h"
#include "game/modes/maze_hunt/PomboSpriteAnimator.h"
#include "kit/ui/pointers.h"

/// How one finger leads Pombo through the maze. All places are counted from the maze's lower left corner.
class MazeMovement : public Component, public HandlesPress, public HandlesDrag {
public:
    Event<Vec3> OnMoved;
    Event<> OnDragStarted, OnInteractionEnded;                      // the finger has come, has left

    void Setup(std::shared_ptr<const MazeGrid> maze, Vec3 start);
    /// Switched off, he stands still. At the goal what he has left behind may fade.
    void SetMovementEnabled(bool on, bool isAtGoal = false);
    Vec3 PomboPosition() const { return pombo->position; }
    /// A thumb that lies beside him leads nobody: the next finger does.
    virtual bool IsBusy() const { return activePointerId && !rests; }

protected:
    void Bind(Binder& b) override
    {
        b("mazeRoot", mazeRoot)("pombo", pombo)("animator", animator)("trail", trail)("characterRadius", characterRadius);
    }
    void EachFrame() override;

    virtual bool MayBegin(Vec3 finger) = 0;
    virtual void Begin(Vec3 finger) = 0;
    virtual void Lead(Vec3 finger) = 0;
    virtual void LetGo(Vec3 finger) = 0;
    virtual void Halt(bool isAtGoal) = 0;
    void GoTo(Vec3 place);

    Ref<Object> mazeRoot, pombo;
    Ref<PomboSpriteAnimator> animator;
    Ref<MazeTrail> trail;
    float characterRadius = 13;                                     // so much room he wants to all sides
    std::shared_ptr<const MazeGrid> grid;

private:
    void OnPress(Pointer& finger) override;
    void OnDrag(Pointer& finger) override;
    void OnRelease(Pointer& finger) override;

    bool movementEnabled = false;
    std::optional<int> activePointerId;
    bool rests = false;                                             // that finger, since it came
};

/// He follows the finger and slides along the hedges.
class MazeMovementController : public MazeMovement {
    void Bind(Binder& b) override { MazeMovement::Bind(b), b("subStep", subStep)("grabRadius", grabRadius); }
    bool MayBegin(Vec3 finger) override { return (finger - PomboPosition()).Length() <= grabRadius || grid->IsPointWalkable(finger); }
    void Begin(Vec3 finger) override { trail->BeginStroke(PomboPosition()), Lead(finger); }
    void Lead(Vec3 finger) override;
    void LetGo(Vec3) override { trail->EndStroke(); }
    void Halt(bool) override { trail->EndStroke(); }

    float subStep = 5, grabRadius = 105;
};
