#pragma once
#include "kit/files/pack.h"
#include "kit/kit.h"

/// Brings the home screen up at the start: what can be seen there can be used.
class XmlHandler : public Component {
    void Bind(Binder& b) override;
    void AtCreation() override;
    void WhenEnabled() override;
    void AtFirstFrame() override;

    void AdjustMainScreen();
    Routine ComeIn();
    void MainCanvasDisableAnimator();
    void playBackgroundSound();
    void onDownloadAssetBundle(std::shared_ptr<Pack> pack);
    void CheckNewDay();

    Ref<Object> MainscreeParent, logo;
    std::vector<Ref<Object>> buttons;                       // of the home, around the tiles
};
