#pragma once
#include "game/modes/maze_hunt/MazeMovement.h"

/// The finger draws a way, which keeps to the paths between the hedges; then Pombo walks it. Drawn backwards it gets shorter again.
/// A tap on him stops him, one on the way before him ends it there.
class MazePathDragController : public MazeMovement {
public:
    Event<> OnMoveComplete;

    bool IsBusy() const override { return MazeMovement::IsBusy() || isWalking; }

private:
    void Bind(Binder& b) override;
    void EachFrame() override;
    bool MayBegin(Vec3 finger) override;
    void Begin(Vec3 finger) override;
    void Lead(Vec3 finger) override;
    void LetGo(Vec3 finger) override;
    void Halt(bool isAtGoal) override;

    MazeCell EntranceCell() const { return {-1, grid->startCell.y}; }
    MazeCell ExitCell() const { return {grid->latticeCols, grid->exitCell.y}; }
    MazeCell LocalToCell(Vec3 place) const;
    Vec3 CellToLocal(MazeCell cell) const;
    bool Walkable(MazeCell cell) const { return grid->IsOpen(cell) || cell == EntranceCell() || cell == ExitCell(); }

    void RecordTowards(MazeCell cell);
    void DrawTo(Vec3 finger);
    Vec3 MarchAxis(Vec3 from, Vec3 target) const;
    void HandleTapWhileMoving(Vec3 finger);
    void Walk(float seconds);
    void SpawnFootprint(Vec3 place, Vec3 direction);

    Ref<Object> footprints;
    float moveSpeed = 2;                                            // cells a second
    int longPathThreshold = 15;                                     // cells; a longer way he runs
    float dragStartTolerance = 3;                                   // lattice places between him and the finger
    float tapOnPomboRadius = 55;
    Sprite footSprite;
    float footprintSize = 34, footprintFadeTime = 0.5f, footprintSpacing = 55;

    MazeCell currentCell;                                           // where he stood still last
    std::vector<MazeCell> recordedPath;                             // from there; no cell comes twice
    std::vector<Vec3> way;                                          // the same as he will walk it
    Vec3 lastFinger;
    size_t walkIndex = 0;                                           // of the point he walks to
    bool isWalking = false, isLeftFoot = false;
    float speed = 0, sinceFootprint = 0;
    double last = 0;
};
