#include "game/frame/VibationController.h"
#include "game/savedata/UserDataManager.h"
#include "kit/device/device.h"

void VibationController::Vibrate()
{
    if (UserDataManager::GetPrefsValueInt("IsVibrationEnabled", 1) == 1) Device::Vibrate(70);
}
