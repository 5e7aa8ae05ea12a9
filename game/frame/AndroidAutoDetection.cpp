#include "game/frame/AndroidAutoDetection.h"
#include "kit/device/device.h"

REGISTER(AndroidAutoDetection)

void AndroidAutoDetection::AtFirstFrame()
{
    isCarDisplay = Device::IsCarDisplay();
    Log::Say(std::string("On a car's display: ") + (isCarDisplay ? "yes" : "no"));
}
