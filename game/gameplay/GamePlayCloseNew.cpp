#include "game/gameplay/GamePlayCloseNew.h"
#include "game/frame/gameInputController.h"
#include "game/gameplay/CombinedModesController.h"
#include "game/gameplay/LoadingScreen_CC.h"
#include "kit/ui/input.h"

REGISTER(GamePlayCloseNew)

void GamePlayCloseNew::EnableNextButton() { bar->OfferNext(); }

void GamePlayCloseNew::OnNextButtonClick()
{
    gameInputController::Instance->DisableInputForDelay(2.5f);
    nextClickFlash.Raise();
    CallAfter(1, [] { SceneMode::current->RestartLevel(); }, "next");
}

/// The first press of the back key only warns.
void GamePlayCloseNew::EachFrame()
{
    if (!Input::WentDown("Escape") || isLeaving || LoadingScreen_CC::IsShowing()) return;
    if (Clock::Now() < warnedUntil) return CloseScreen();
    warnedUntil = Clock::Now() + 1.6;
    StopTweens(warning);
    warning->Show();
    warning->alpha = 0;
    Sequence(warning).Next(Fade(warning, 1, 0.4f)).Pause(1.2f).Next(Fade(warning, 0, 0.4f));
}

void GamePlayCloseNew::CloseScreen()
{
    if (std::exchange(isLeaving, true)) return;
    Cancel("next");
    StopTweens(warning);
    Fade(warning, 0, 0.4f);
    SceneMode::current->Leave();
    CombinedModesController::GoHome();
}
