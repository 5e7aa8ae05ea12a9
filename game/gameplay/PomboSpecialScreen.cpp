/*
 * Puts on one of three performances on this screen, then fades the screen out. The order and the
 * position in it are kept by ScreenManager, so they outlast this screen.
 */
#include "game/gameplay/PomboSpecialScreen.h"
#include "game/gameplay/LionScriptGamePlay.h"
#include "game/gameplay/ManagePomboParent.h"
#include "game/gameplay/ScreenManager.h"

REGISTER(PomboSpecialScreen)

Routine PomboSpecialScreen::StartPomboAnimation()
{
    if (auto& mascot = LionScriptGamePlay::Instance) Run(mascot->DanceReverse());
    auto& pacer = *ScreenManager::Instance;
    if (pacer.PomboSpecialScreenCounter == 0) Shuffle(pacer.SpecialScreenList);
    co_await Seconds(1);

    int performance = pacer.SpecialScreenList[pacer.PomboSpecialScreenCounter];
    // Moved on before the performance begins, so one that is broken off counts as played. After 2
    // it is 0 again, and the next screen shuffles.
    pacer.PomboSpecialScreenCounter = (pacer.PomboSpecialScreenCounter + 1) % 3;
    auto& pombo = *ManagePomboParent::Instance;
    if (performance == 1) co_await pombo.StartPickabooAnimation(object);
    else if (performance == 2) co_await pombo.StartBalloonReleaseAnimation(object);
    else co_await pombo.StartJumpAnimation(object);
    Fade(object, 0, 0.5f);
}
