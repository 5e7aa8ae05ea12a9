#pragma once
#include "kit/kit.h"
#include "kit/sound/sound.h"

/// On the home: leads to all that the child has won. It has a mark while there is something that nobody has looked at.
class ShowcaseButton : public Known<ShowcaseButton> {

private:
    void Bind(Binder& b) override { b("OnGiftStickerButtonClick", &ShowcaseButton::OnGiftStickerButtonClick); }
    void WhenEnabled() override;
    void OnGiftStickerButtonClick();
    void certificateBadgeShowCheck();
    Routine showCertificateUnlockPopup();
};

/// After a game that brought a certificate: it flies into that button, which alone stays bright and leads to it.
class CertificateGotMainScreenMaskPopup : public Component {
public:
    void onButtonClick();

private:
    void Bind(Binder& b) override;
    void AtFirstFrame() override;
    void WhenDisabled() override;
    Routine Show();
    void onCloseClick();

    Ref<Object> card, maskContainer;
    Clip lands;
};
