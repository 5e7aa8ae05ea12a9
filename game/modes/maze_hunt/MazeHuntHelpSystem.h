#pragma once
#include "game/modes/maze_hunt/MazeHuntAudioController.h"
#include "game/modes/maze_hunt/MazeMovement.h"
#include "game/modes/maze_hunt/MazeTokenController.h"

/// A hand draws the way to the next right number: at once when a child plays for the first time, else when nothing happens for a while.
class MazeHuntHelpSystem : public Component {
public:
    void Setup(std::shared_ptr<const MazeGrid> maze, Ref<MazeMovement> led);
    void SetGameplayActive(bool on);
    void ScheduleHint();                                    // nothing is shown any more, until the child rests again

private:
    void CancelHint();
    void Bind(Binder& b) override;
    void EachFrame() override;
    bool CanStart() const { return gameplayActive && !movement->IsBusy(); }
    void ShowWay();
    Routine RunHint();
    Routine PlayHandPassOnce();
    void RebuildWaypoints();

    Ref<Object> hand;
    Ref<MazeTokenController> tokens;
    Ref<MazeTrail> trail;
    Ref<MazeHuntAudioController> audio;
    float idleDelay = 10, loopDelay = 0.5f, cornerPause = 0.15f, idleVoiceRepeatDelay = 15, secondsPerCell = 0.42f;
    int previewSteps = 14;

    std::shared_ptr<const MazeGrid> grid;
    Ref<MazeMovement> movement;
    bool gameplayActive = false, isDrawing = false;
    int idleVoiceIndex = 0;
    Ref<Running> idleHint;
    std::vector<Vec3> waypoints;
};
