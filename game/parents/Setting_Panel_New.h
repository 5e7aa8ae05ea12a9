#pragma once
#include "kit/kit.h"
#include "kit/motion/skeleton.h"
#include "kit/sound/sound.h"

/// The grown-ups' area: a bar with tabs, and below it the page of the one that is open. The gate leads here, and nothing else.
class Setting_Panel_New : public Known<Setting_Panel_New> {
public:
    void OpenWorksheets(size_t list);
    /// The back key first leads to the first tab. False when that one is open.
    bool DeviceBackCall();

private:
    void Bind(Binder& b) override;
    void WhenEnabled() override;
    void EachFrame() override;
    void WhenDisabled() override { Cancel("review"); }

    void CheckReviewConditions();
    Routine showRateUsAutoLaunch();
    void ShowNativeReviewAfterDelay();

    void BtnClickRingParticle(Vec3 place);
    void onCloseButtonPressed();
    Routine FatherMotherPosUpdate();

    std::vector<Color> rings;                               // in which the buttons of each tab answer
    std::vector<Ref<Skeleton>> parents;
    Clip music;
};
