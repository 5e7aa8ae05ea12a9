#include "game/gameplay/ModeBase.h"
#include "game/frame/StackManager.h"

Routine ModeBase::CloseScreen()
{
    Log::Say("Closing " + ModeLocation());
    OnBeforeChangeScreen();
    auto& stack = *StackManager::Instance;
    stack.Run(stack.ChangeScreen("MainScreen"));
    co_await Seconds(CloseDelaySeconds());
    OnBeforeDestroy();
    DestroyMode();
}
