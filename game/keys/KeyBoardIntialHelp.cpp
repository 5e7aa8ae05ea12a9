#include "game/keys/KeyBoardIntialHelp.h"
#include "game/frame/ResolutionDetector.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/keys/KeyboardNavigationController.h"

REGISTER(KeyBoardIntialHelp)

void KeyBoardIntialHelp::AtFirstFrame() { KeyboardNavigationController::Instance->isKeyBoardHelpShowingOnLaunch = false; }

/// Only the press that closes it bars input: whoever drums on the keys is not kept waiting.
void KeyBoardIntialHelp::EachFrame()
{
    auto& gate = *gameInputController::Instance;
    auto& stack = *StackManager::Instance;
    if (!Input::WentAnyDown() || ResolutionDetector::Instance().IsPaused() || !gate.canInput || stack.PeekScreen() != object) return;
    stack.Back();
    gate.DisableInputForDelay(0.8f);
}
