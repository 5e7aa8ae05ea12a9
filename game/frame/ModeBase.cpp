#include "game/frame/ModeBase.h"
#include "game/frame/StackManager.h"
#include "game/home/MainScreen.h"

Routine ModeBase::CloseScreen()
{
    Log::Say("Closing " + ModeLocation());
    OnBeforeChangeScreen();
    StackManager::Instance->Run(MainScreen::instance->ChangeScreen("MainScreen"));
    co_await Seconds(CloseDelaySeconds());
    OnBeforeDestroy();
    DestroyMode();
}
