#pragma once
#include "game/gameplay/FinishLine.h"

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

    Ref<WhiteFlash> white;
    Ref<FinishRibbon> ribbon;
    Ref<Object> StageSetup, Confetti;
    std::vector<Ref<Object>> endConfetti;
};
