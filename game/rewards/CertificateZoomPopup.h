#pragma once
#include "game/rewards/CertificateScript.h"

/// A certificate, large: a name can be typed on it, and grown-ups can share and print it.
class CertificateZoomPopup : public Component {
public:
    static void Open(int certificateID);

private:
    void Bind(Binder& b) override;
    void AtFirstFrame() override;
    void WhenDisabled() override;

    void onBacktnClick();
    void onBtnShareClick(Ref<Object> button) { Send(button, false); }
    void onBtnPrintClick(Ref<Object> button) { Send(button, true); }
    void Send(Ref<Object> button, bool prints);

    Ref<Object> certificateContainer, btnShare, btnPrint;
    Ref<CertificateScript> card;
};

/// A picture of a certificate, on its way to another app or to the printer.
void SendCertificate(Object& card, bool prints);
