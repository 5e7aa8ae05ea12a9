#include "game/home/ShowcaseButton.h"
#include "game/frame/GameUIController.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/HelpingHand.h"
#include "game/gameplay/LoadingScreen_CC.h"
#include "game/gameplay/ModeBundleReleaser.h"
#include "game/rewards/CertificateScript.h"
#include "game/rewards/CertificateZoomPopup.h"
#include "game/rewards/CertificatesManager.h"
#include "game/rewards/TabClickManager_StickerShowCase.h"
#include "game/savedata/UserDataManager.h"
#include "kit/draw/order.h"
#include "kit/files/prefs.h"

REGISTER(ShowcaseButton)
REGISTER(CertificateGotMainScreenMaskPopup)

// ---- the button

void ShowcaseButton::WhenEnabled()
{
    auto look = [this] {
        certificateBadgeShowCheck();
        Stop("announce");
        Run(showCertificateUnlockPopup(), "announce");
    };
    Listen(StackManager::OnScreenStatusUpdatedEvent, [look](bool, std::string top) { if (top == "MainScreen") look(); });
    look();
}

void ShowcaseButton::certificateBadgeShowCheck()
{
    auto isSeen = [](const char* key) { return UserDataManager::GetPrefsValueInt(key, 0) != 0; };
    bool isNewCertificate = CertificatesManager::Instance->IsCertificateModuleEnable && !isSeen("isCertificateOpen");
    object->Find("badge_animation")->Show(isNewCertificate || !isSeen("isStickerOpen") || Prefs::GetInt("isToyUnlockMaskPopupShow") == 1);
}

Routine ShowcaseButton::showCertificateUnlockPopup()
{
    co_await LeavesPart();
    co_await Seconds(1);
    co_await Until(&ModeBundleReleaser::IsAtIdleHome);      // it doesn't come over a game that opens

    auto& stack = *StackManager::Instance;
    if (!stack.isBackFromGamePlay || !Prefs::GetInt("isCertificateUnlockMaskPopupShow")) co_return;
    stack.isBackFromGamePlay = false;
    stack.SpawnUIScreen("CertificateGotMaskPopup");
}

void ShowcaseButton::OnGiftStickerButtonClick()
{
    GameUIController::Instance().Press(object, 0, [] {
        auto top = StackManager::Instance->PeekScreen();
        if (auto popup = top ? top->Get<CertificateGotMainScreenMaskPopup>() : Ref<CertificateGotMainScreenMaskPopup>()) popup->onButtonClick();
        else TabClickManager_StickerShowCase::Open(false);
    });
}

// ---- a certificate comes home

void CertificateGotMainScreenMaskPopup::Bind(Binder& b)
{
    b("card", card)("maskContainer", maskContainer)("lands", lands)("onCloseClick", &CertificateGotMainScreenMaskPopup::onCloseClick);
}

void CertificateGotMainScreenMaskPopup::AtFirstFrame()
{
    for (auto key : {"isCertificateUnlockMaskPopupShow", "isCertificateUnlockPopupShow"}) Prefs::Set(key, 0);
    int id = CertificatesManager::currentlyZoomCertificate = std::max(1, Prefs::GetInt("lastUnlockCertificateIndex"));
    Create("UIScreens/Certificates/certificate_" + std::to_string(id), *card).Get<CertificateScript>()->isSmall = true;
    Run(Show());
}

/// The hand is seen once on each device.
Routine CertificateGotMainScreenMaskPopup::Show()
{
    auto button = ShowcaseButton::Instance->object;
    maskContainer->SetWorldPosition(button->WorldPosition());
    co_await Seconds(1.2f);

    Scale(card, {0.03f, 0.03f, 1}, 0.8f).By(InCubic);
    co_await MoveInWorld(card, button->WorldPosition(), 0.8f).By(InCubic);

    card->Hide();
    PlayBeside(*this, lands);
    button->Get<Layer>()->Enable();
    maskContainer->Show();
    Punch(button, &Object::scale, {0.25f, 0.25f}, 0.6f, 3);
    if (Prefs::GetInt("isOnceCertificateHelpShow")) co_return;
    Prefs::Set("isOnceCertificateHelpShow", 1);
    maskContainer->FindFirst<HelpingHand>(Among::All)->Tap(button);
}

void CertificateGotMainScreenMaskPopup::WhenDisabled()
{
    if (auto& button = ShowcaseButton::Instance) button->object->Get<Layer>()->Disable();
}

/// Straight to the certificate when it is here, else to the others, where a grown-up can fetch it.
void CertificateGotMainScreenMaskPopup::onButtonClick()
{
    int id = Prefs::GetInt("lastUnlockCertificateIndex", -1);
    StackManager::Instance->Close();
    CertificatesManager::Instance->setParentFlag(false);
    if (id >= 1 && CertificatesManager::Instance->isCertificateBundleDownloaded(id)) CertificateZoomPopup::Open(id);
    else TabClickManager_StickerShowCase::Open(true);
}

void CertificateGotMainScreenMaskPopup::onCloseClick()
{
    if (!gameInputController::Instance->canInput) return;
    gamePlaySound::Click();
    StackManager::Instance->Close();
}
