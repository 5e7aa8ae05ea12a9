#include "game/rewards/CertificateZoomPopup.h"
#include "game/frame/GameUIController.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/grownups/NativeShareController.h"
#include "game/keys/ExplicitKeyboardNavigation.h"
#include "game/rewards/CertificatesManager.h"
#include "game/rewards/TabClickManager_StickerShowCase.h"
#include "game/savedata/UserDataManager.h"
#include "kit/files/prefs.h"

REGISTER(CertificateZoomPopup)

void CertificateZoomPopup::Open(int certificateID)
{
    CertificatesManager::currentlyZoomCertificate = certificateID;
    StackManager::Instance->SpawnUIScreen("CertificateZoomPopup");
}

void CertificateZoomPopup::Bind(Binder& b)
{
    b("certificateContainer", certificateContainer)("btnShare", btnShare)("btnPrint", btnPrint)
     ("onBacktnClick", &CertificateZoomPopup::onBacktnClick)("onBtnShareClick", &CertificateZoomPopup::onBtnShareClick)
     ("onBtnPrintClick", &CertificateZoomPopup::onBtnPrintClick);
}

/// It swings in as if it hung on a nail.
void CertificateZoomPopup::AtFirstFrame()
{
    auto number = std::to_string(CertificatesManager::currentlyZoomCertificate);
    card = Create("UIScreens/Certificates/certificate_" + number, *certificateContainer->Find("Card")).Get<CertificateScript>();
    for (auto& button : {btnShare, btnPrint}) button->Show(UserDataManager::IsNativeShareEnable());
    std::vector<Ref<Selectable>> buttons{object->Get<Selectable>("btnClose"),
        card->object->FindNamed("EditIcon")->Get<Selectable>(), btnShare->Get<Selectable>(), btnPrint->Get<Selectable>()};
    ExplicitKeyboardNavigation::LinkRing(buttons);
    for (auto& button : buttons) button->up = button->left, button->down = button->right;
    auto hanging = certificateContainer;
    Animate(hanging, 0, 1, 1.4f, [hanging](float way) { hanging->rotation.z = 6 * (1 - way) * (1 - way) * std::cos(way * 14); }).By(Linear);
}

/// What a grown-up has allowed ends with this visit.
void CertificateZoomPopup::WhenDisabled() { CertificatesManager::Instance->EndVisit(); }

void CertificateZoomPopup::onBacktnClick()
{
    auto& gate = *gameInputController::Instance;
    if (!gate.canInput) return;
    gate.DisableInputForDelay(0.9f);
    gamePlaySound::Click();
    StackManager::Instance->Close();
    StackManager::Instance->CallAfter(0.5f, [] { TabClickManager_StickerShowCase::Open(true); });
}

void CertificateZoomPopup::Send(Ref<Object> button, bool prints)
{
    GameUIController::Instance().Press(button, 0, [this, prints] {
        CertificatesManager::Instance->AskGrownUp(ScreenToOpen::certificateFullScreen, *this, [this, prints] {
            Prefs::CountUp("CertificateInstaShowSessionCount");
            SendCertificate(*card->object, prints);
        });
    });
}

void SendCertificate(Object& card, bool prints)
{
    auto& sharing = NativeShareController::Instance();
    auto script = card.Get<CertificateScript>();
    script->EnableDisablePlaceHolder(false);
    prints ? sharing.Print(card, "Certificate") : sharing.Share(card, nativeSharePlace::certificate);
    script->EnableDisablePlaceHolder(true);
}
