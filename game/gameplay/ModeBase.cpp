#include "game/gameplay/ModeBase.h"
#include "game/frame/StackManager.h"
#include "game/gameplay/CloseAnim.h"
#include "game/gameplay/GameRow.h"

std::string ModeBase::ModeLocation() const
{
    auto game = GameRow::With(&GameRow::screen, object->name);
    return game ? game->location : object->name;
}

void ModeBase::EnableGamePlayClose()
{
    StackManager::Instance->SpawnPrefabFromResources("UIPrefeb/GameplayClose");
    CloseAnim::Instance->Location = ModeLocation();
}

void ModeBase::CloseMode() { StackManager::Instance->LeaveGame(); }

Routine ModeBase::CloseScreen()
{
    Log::Say("Closing " + ModeLocation());
    StopRoutines();                             // the bar and the mascot go before the game does
    CancelAll();
    OnBeforeChangeScreen();
    StackManager::Instance->Run(GoHome());
    co_await Seconds(CloseDelaySeconds());
    OnBeforeDestroy();
    DestroyMode();
}
