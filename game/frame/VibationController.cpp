#include "game/frame/VibationController.h"
#include "game/savedata/UserDataManager.h"
#include "kit/device/device.h"

REGISTER(VibationController)

void VibationController::Vibrate()
{
    if (UserDataManager::GetPrefsValueInt("IsVibrationEnabled", 1) == 1) Vibrate(70);
}

static constexpr int onlyPulse = 500;               // that laptops know which run phone apps

void VibationController::Vibrate(int milliseconds) { Device::Vibrate(Device::IsDrivenByKeys() ? onlyPulse : milliseconds); }

void VibationController::Vibrate(std::vector<int> pattern, int repeat)
{
    Stop(playing);
    if (Device::IsDrivenByKeys()) return Device::Vibrate(onlyPulse);
    playing = Run(Play(pattern, repeat));
}

Routine VibationController::Play(std::vector<int> pattern, int repeat)
{
    for (int i = 0; i < int(pattern.size());) {
        if (i % 2) Device::Vibrate(pattern[i]);
        co_await RealSeconds(pattern[i] / 1000.0f);
        if (++i == int(pattern.size()) && repeat >= 0) i = repeat;
    }
}

void VibationController::vibrator_Cancel()
{
    Stop(playing);
    Device::StopVibrating();
}

bool VibationController::HasVibrator() const { return Device::HasVibrator(); }
