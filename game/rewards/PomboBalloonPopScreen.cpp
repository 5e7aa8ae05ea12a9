/*
 * Lets balloons be popped by a press or, when patience runs out, one after another by themselves.
 * Both ways end in RightBalloonPop, which counts, plays the next tone, sets the timer back and, at
 * the last balloon, closes the game. The timer is the routine named "patience".
 */
#include "game/rewards/PomboBalloonPopScreen.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/BalloonBurst.h"
#include "game/gameplay/LionScriptGamePlay.h"
#include "game/gameplay/ManagePomboParent.h"

REGISTER(PomboBalloonPopScreen)
REGISTER(BalloonExplosionCC)

void PomboBalloonPopScreen::AtFirstFrame()
{
    gameInputController::Instance->EnableInput();
    for (auto& balloon : BalloonParent->Children()) balloon->scale = {};
    Run(StartAnimation());
}

Routine PomboBalloonPopScreen::StartAnimation()
{
    if (auto& mascot = LionScriptGamePlay::Instance) Run(mascot->DanceReverse());
    co_await Seconds(1);

    Run(ManagePomboParent::Instance->StartBalloonPopAnimation(object));
    WaitAgain(11);
    co_await Seconds(0.5f);

    for (auto& balloon : BalloonParent->Children()) {
        Scale(*balloon, {1, 1, 1}, 0.2f).By(OutExpo);
        co_await Seconds(0.1f);
    }
}

void PomboBalloonPopScreen::RightBalloonPop(Object& balloon, bool isAuto)
{
    auto picture = balloon.Get<Image>("imgBalloon");
    // A hidden picture does not count again, whether the child or the automatic round comes back
    // to it.
    if (!picture->object->IsShown()) return;
    PlayBeside(*this, lstPopSounds[size_t(popped) % lstPopSounds.size()]);
    BurstBalloon(*picture);
    ++popped;
    // Not during the automatic round: WaitAgain would stop the very routine that is popping.
    if (isPatient) WaitAgain(10);
    if (!isAuto && (popped == 4 || popped == 10)) ManagePomboParent::Instance->LookAtBalloons();
    if (popped == int(BalloonParent->Children().size())) Run(OnCloseClick());
}

void PomboBalloonPopScreen::WaitAgain(float patience)
{
    Stop("patience");
    Run(AutoPopAllBalloons(patience), "patience");
}

/// The child may go on popping meanwhile.
Routine PomboBalloonPopScreen::AutoPopAllBalloons(float patience)
{
    co_await Seconds(patience);
    isPatient = false;
    std::vector<Ref<Object>> balloons;
    for (auto& balloon : BalloonParent->Children()) balloons.push_back(*balloon);
    // This list is a copy, so mixing it leaves the children in their order.
    Shuffle(balloons);
    for (auto& balloon : balloons) {
        co_await Seconds(0.2f);
        RightBalloonPop(*balloon, true);
    }
}

Routine PomboBalloonPopScreen::OnCloseClick()
{
    Stop("patience");
    co_await Seconds(0.5f);
    co_await ManagePomboParent::Instance->Sink();
}
