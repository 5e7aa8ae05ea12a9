#include "game/modes/vehicle/VehicleModeEndSequence.h"
#include "game/gameplay/GamePlayCloseNew.h"

REGISTER(VehicleModeEndSequence)

void VehicleModeEndSequence::WhenEnabled()
{
    Listen(GamePlayCloseNew::nextClickFlash, [this] { white->Flash(0.7f, 1.2f); });          // until the leaves have closed
}

void VehicleModeEndSequence::Reset()
{
    for (auto& shown : {StageSetup, Confetti}) shown->Hide();
    for (auto& confetti : endConfetti) confetti->Hide();
    ribbon->Mend();
}

void VehicleModeEndSequence::TearRibbon()
{
    Confetti->Show();
    ribbon->Tear();
}

Routine VehicleModeEndSequence::StartWhiteBGAnimation()
{
    co_await Seconds(1);
    white->Flash(0.6f, 0.5f);
    co_await Seconds(0.75f);
    StageSetup->Show();
}

void VehicleModeEndSequence::Celebrate()
{
    for (auto& confetti : endConfetti) confetti->Show();
}
