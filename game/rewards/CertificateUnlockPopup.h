#pragma once
#include "kit/kit.h"
#include "kit/sound/sound.h"

/// Tells a child in the middle of a game that a certificate was earned. Then the game goes on.
class CertificateUnlockPopup : public Component {
public:
    void CloseInvoke();

private:
    void Bind(Binder& b) override;
    void WhenEnabled() override;
    void AtFirstFrame() override;
    void WhenDisabled() override;
    void onCollectButtoClick();
    void onCloseButtonClick();

    Ref<Object> card;
    Clip soundclip;
};
