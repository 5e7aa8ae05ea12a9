#include "game/modes/vehicle/CarModePomboController.h"
#include "game/modes/vehicle/VehicleModeController.h"

REGISTER(CarModePomboController)

void CarModePomboController::WhenEnabled()
{
    Listen(figure->Ended, [this](std::string clip) { OnEnd(clip); });
    Listen(figure->Happened, [this](std::string what) { OnEvent(what); });
}

void CarModePomboController::TakeSeat(bool sits)
{
    if (sits) figure->Play("car_seat", true, 3);
    else figure->Clear(3);
}

void CarModePomboController::SpecialAnimation(AnimationType type)
{
    switch (type) {
    case none: Set("Po_Car_Drive"); break;
    case DriveIn: return Queue("Po_Car_Drive_Entry", true);
    case rollercoster:
    case Jumping:
        normalAnimationFlow = false;
        Set("Po_Car_Drive_To_Long_Jump_P");                 // at once: the flight is short
        return Queue("Po_Car_Drive_Long_Jump", true);
    case rollercosterExit: Set("Po_Car_Drive_To_Long_Jump_R"), Queue("Po_Car_Drive"); break;
    case JumpEnding: Set("Po_Car_Drive_Long_Jump_Down"), Queue("Po_Car_Drive"); break;
    case JumpEnd: Set("Po_Car_Drive_Jump_Down"), Queue("Po_Car_Drive"); break;
    case speedup:
        Set("Po_Car_Drive_Fast_Eye_Close");
        for (auto next : {"Po_Car_Drive_Fast_Eye_Close", "Po_Car_Drive_Fast", "Po_Car_Drive_Fast", "Po_Car_Drive"}) Queue(next);
        break;
    case Finish:
        normalAnimationFlow = false;
        GamePlayCloseNew::Instance->EnableNextButton();
        for (auto next : {"Po_Yeahh", "Dance_Pose", "Dance_Loop"}) Queue(next);
        return;
    }
    normalAnimationFlow = true;
}

void CarModePomboController::WearSeatBelt()
{
    normalAnimationFlow = true;
    Set("Po_Car_Drive_Wearing_Belt");
    Queue("Po_Car_Drive_Hi"), Queue("Po_Car_Drive", true);
}

void CarModePomboController::endAnimationpose()
{
    TakeSeat(false);
    Set("Po_Yeahh");
}

/// Standing still he looks about, six times so, once so, and then he waves.
void CarModePomboController::OnEnd(const std::string& ended)
{
    if (!ended.starts_with(folder)) return;                 // his seat goes on beside them
    auto& ride = *VehicleModeController::Instance;
    auto clip = ended.substr(folder.size());
    if (!normalAnimationFlow) {
        if (ride.GameEnd && clip == "Dance_Loop") Set("Dance_Loop_EB");
        if (ride.GameEnd && clip == "Dance_Loop_EB") Set("Dance_Loop");
        return;
    }
    if (ride.SpeedOfCar == 0) {
        if (!ride.UserHasControl) return;
        calmTurns = calmTurns % 8 + 1;
        return Set(calmTurns == 8 ? "Po_Car_Drive_Hi" : calmTurns == 7 ? "Po_Car_Drive_Idle_EB" : "Po_Car_Drive_Idle");
    }
    calmTurns = 0;
    if (clip == "Po_Car_Drive") Set("Po_Car_Drive_EB");
    for (auto calm : {"Po_Car_Drive_EB", "Po_Car_Drive_Idle_EB", "Po_Car_Drive_Idle", "Po_Car_Drive_Hi"})
        if (clip == calm) return Set("Po_Car_Drive");
}

void CarModePomboController::OnEvent(const std::string& what)
{
    auto& ride = *VehicleModeController::Instance;
    if (what == "Lion_Smiling") ride.PlaySoundClip(LionLaughSound);
    if (what == "Lion_Lipsing") ride.Say(ride.LionIntrodSound);
}
