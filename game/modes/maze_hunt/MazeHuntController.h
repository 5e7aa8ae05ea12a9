#pragma once
#include "game/modes/maze_hunt/MazeExitFlag.h"
#include "game/modes/maze_hunt/MazeGridBuilder.h"
#include "game/modes/maze_hunt/MazeHuntHelpSystem.h"
#include "game/modes/maze_hunt/MazeHuntUIController.h"
#include "game/modes/maze_hunt/MazePathDragController.h"

/// The rules of the maze hunt: a number is asked for, Pombo collects all of them, and then he may leave through the flag.
class MazeHuntController : public Component {
public:
    void Initialize();
    Routine OnNextPressed();
    void RestartLevel() { StartLevel(); }
    void Shutdown();
    bool IsLevelActive() const { return levelActive; }
    int TargetNumber() const { return targetNumber; }

private:
    void Bind(Binder& b) override;
    void DrawNumberAndLevel();
    void StartLevel();
    void OnPreviewClosed();
    void HandlePomboMoved(Vec3 place);
    void HandleCorrectCollected(Ref<MazeToken> token);
    void HandleAllCollected();
    void HandleExitReached();
    Routine CompleteSequence();
    void Burst(const char* effect, Vec3 place, float seconds);

    Ref<MazeGridBuilder> gridBuilder;
    Ref<MazeMovementController> directMovement;
    Ref<MazePathDragController> pathMovement;
    Ref<MazeTokenController> tokens;
    Ref<MazeExitFlag> exitFlag;
    Ref<MazeHuntUIController> ui;
    Ref<MazeHuntAudioController> audio;
    Ref<MazeHuntHelpSystem> helpSystem;
    Ref<PomboSpriteAnimator> pomboAnimator;
    Ref<MazeTrail> trail;
    Ref<Object> effects;
    bool usePathDragControls = true;                                // else he follows the finger at once
    float previewHoldSeconds = 0.85f;

    MazeLevelsDatabase database;
    Ref<MazeMovement> movement;                                     // the one in use
    int targetNumber = 0, levelIndex = 0;
    bool levelActive = false;
};
