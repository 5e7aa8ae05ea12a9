#pragma once
#include "kit/kit.h"

/// The end of a ride: the ribbon tears, all turns white, and there stands the podium.
class VehicleModeEndSequence : public Component {
public:
    void Reset();
    void TearRibbon();
    Routine StartWhiteBGAnimation();
    void Celebrate();

private:
    void Bind(Binder& b) override { b("white", white)("StageSetup", StageSetup)("ribbon", ribbon)("Confetti", Confetti)("endConfetti", endConfetti); }
    void WhenEnabled() override;
    void Flash(float coming, float staying);

    Ref<Object> white, StageSetup, ribbon, Confetti;
    std::vector<Ref<Object>> endConfetti;
};
