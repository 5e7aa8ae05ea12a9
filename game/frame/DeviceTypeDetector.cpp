#include "game/frame/DeviceTypeDetector.h"
#include "kit/device/device.h"

REGISTER(DeviceTypeDetector)

void DeviceTypeDetector::AtCreation()
{
    Known::AtCreation();
    object->MoveUnder(Root(), Keep::World);
}

void DeviceTypeDetector::WhenEnabled()
{
    Listen(Screen::Resized, [this] { DetectDeviceType(); });
}

/// Phones and split screens stay wide; tablets may be turned upright.
void DeviceTypeDetector::DetectDeviceType()
{
    isInMultiWindow = Device::IsInMultiWindow();
    mayTurnUpright = !isInMultiWindow && Device::SmallestWidth() >= 500;
    Device::AllowUpright(mayTurnUpright);
}
