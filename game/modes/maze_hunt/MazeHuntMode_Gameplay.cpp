/*
 * Ties the maze hunt to the game's frame: it adds the mode to GameRow, starts the music, and
 * passes start, next and leaving on to MazeHuntController. The rules of play are all left to that
 * controller.
 */
#include "game/frame/BgmusicChange.h"
#include "game/frame/gameInputController.h"
#include "game/gameplay/GameRow.h"
#include "game/gameplay/LoadingScreen_CC.h"
#include "game/gameplay/ModeBase.h"
#include "game/modes/maze_hunt/MazeHuntController.h"

// Filled in while the program's statics are set up, so nobody has to call for it.
static const bool hangs = GameRow::Add({.tile = "MazeHuntMode", .press = "OnMazeHuntModeButtonPressed",
    .screen = "MazeHuntMode_GamePlay", .location = "MazeHuntMode", .pack = "mode_mazehunt",
    .openedKey = "MazeHuntModeBundleDownLoaded", .badgeKey = "IsMazeHuntModeBadge"});

/// Pombo in a maze full of numbers: how the game begins, goes on and is left.
class MazeHuntMode_Gameplay : public ModeBase {
    void Bind(Binder& b) override { b("controller", controller)("bgMusicClip", bgMusicClip); }
    void AtFirstFrame() override;
    Routine Begin();
    Routine OnNextButtonClick() override;
    void OnBeforeChangeScreen() override { controller->Shutdown(); }

    Ref<MazeHuntController> controller;
    Clip bgMusicClip;
};
REGISTER(MazeHuntMode_Gameplay)

void MazeHuntMode_Gameplay::AtFirstFrame()
{
    BgmusicChange::Instance->PlayFor(*this, bgMusicClip);
    Run(Begin());
}

Routine MazeHuntMode_Gameplay::Begin()
{
    // The controller is set up only after this wait; a child who leaves earlier reaches Shutdown
    // with no movement chosen.
    co_await LeavesPart();
    controller->Initialize();
}

Routine MazeHuntMode_Gameplay::OnNextButtonClick()
{
    // The press is given 0.3 seconds, then input is shut while the next maze is made.
    co_await Seconds(0.3f);
    gameInputController::Instance->DisableInputForDelay(0.7f);
    co_await controller->OnNextPressed();
}
