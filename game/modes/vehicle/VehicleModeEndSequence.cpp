#include "game/modes/vehicle/VehicleModeEndSequence.h"
#include "game/gameplay/GamePlayCloseNew.h"

REGISTER(VehicleModeEndSequence)

void VehicleModeEndSequence::WhenEnabled()
{
    Listen(GamePlayCloseNew::nextClickFlash, [this] { Flash(0.25f, 0); });
}

void VehicleModeEndSequence::Reset()
{
    for (auto& shown : {StageSetup, Confetti}) shown->Hide();
    for (auto& confetti : endConfetti) confetti->Hide();
    StopTweens(ribbon);
    ribbon->position = {}, ribbon->rotation = {}, ribbon->alpha = 1;
}

void VehicleModeEndSequence::TearRibbon()
{
    Confetti->Show();
    Move(ribbon, {260, 90}, 0.7f);
    Turn(ribbon, {0, 0, -70}, 0.7f);
    Fade(ribbon, 0, 0.3f).After(0.4f);
}

void VehicleModeEndSequence::Flash(float coming, float staying)
{
    StopTweens(white);
    white->Show();
    white->alpha = 0;
    Sequence(white).Next(Fade(white, 1, coming)).Pause(staying).Next(Fade(white, 0, 0.6f)).Then([this] { white->Hide(); });
}

Routine VehicleModeEndSequence::StartWhiteBGAnimation()
{
    co_await Seconds(1);
    Flash(0.6f, 0.5f);
    co_await Seconds(0.75f);
    StageSetup->Show();
}

void VehicleModeEndSequence::Celebrate()
{
    for (auto& confetti : endConfetti) confetti->Show();
}
