#pragma once
#include "kit/kit.h"

/// Phone or tablet, alone on the screen or sharing it: that decides how the device may be turned.
class DeviceTypeDetector : public Known<DeviceTypeDetector> {
public:
    bool isInMultiWindow = false;
    static bool IsInMultiWindow() { return Instance && Instance->isInMultiWindow; }
    static bool MayTurnUpright() { return Instance && Instance->mayTurnUpright; }

private:
    void AtCreation() override;
    void AtFirstFrame() override { DetectDeviceType(); }
    void WhenEnabled() override;
    void DetectDeviceType();

    bool mayTurnUpright = false;
};
