/*
 * Asks whether to leave the game: yes quits after a short wait, no lets the lion cheer and closes
 * the popup.
 */
#include "game/outreach/QuitGamePopup.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "kit/motion/skeleton.h"
#include "kit/play/program.h"

REGISTER(QuitGamePopup)

void QuitGamePopup::Bind(Binder& b)
{
    b("lion", lion)("onYesButtonClick", &QuitGamePopup::onYesButtonClick)("onNoButtonClick", &QuitGamePopup::onNoButtonClick);
}

void QuitGamePopup::onYesButtonClick()
{
    gamePlaySound::Click();
    CallAfter(0.3f, [] { Program::Quit(); });
}

void QuitGamePopup::onNoButtonClick()
{
    if (!gameInputController::Instance->canInput) return;
    gamePlaySound::Click();
    // Input is off for the same 0.3 seconds that pass before closing, so a second press can't
    // close another screen.
    gameInputController::Instance->DisableInputForDelay(0.3f);
    lion->Get<Skeleton>()->Play("cheer");
    CallAfter(0.3f, [] { StackManager::Instance->Close(); });
}
