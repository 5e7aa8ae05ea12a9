#include "game/rewards/CertificateUnlockPopup.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/CloseAnim.h"
#include "game/rewards/CertificateScript.h"
#include "game/rewards/CertificatesManager.h"
#include "kit/files/prefs.h"

REGISTER(CertificateUnlockPopup)

/// When it goes, the game under it goes on with its next item.
static const bool closes = BackRule::Add("CertificateGetPopup", [](StackManager& stack, Object& popup) {
    stack.Dismiss(popup);
    if (CloseAnim::Instance) {
        CloseAnim::Instance->CanNext = true;
        CloseAnim::Instance->OnNext();
    }
    return Ref(popup);
});

void CertificateUnlockPopup::Bind(Binder& b)
{
    b("card", card)("soundclip", soundclip)("onCollectButtoClick", &CertificateUnlockPopup::onCollectButtoClick)
     ("onCloseButtonClick", &CertificateUnlockPopup::onCloseButtonClick);
}

void CertificateUnlockPopup::WhenEnabled()
{
    if (CloseAnim::Instance) CloseAnim::Instance->Close_Right->Hide();
    CallAfter(0.5f, [this] {
        gamePlaySound::Instance->PlayBtnClip(AssetBundleManager::LoadAudioFromAssetBundle("congratulation_you_got_a_certificate"));
    });
}

/// The card unrolls from its middle.
void CertificateUnlockPopup::AtFirstFrame()
{
    int id = CertificatesManager::currentlyZoomCertificate = std::max(1, Prefs::GetInt("lastUnlockCertificateIndex"));
    Create("UIScreens/Certificates/certificate_" + std::to_string(id), *card).Get<CertificateScript>()->isSmall = true;
    float full = card->scale.x;
    card->scale.x = 0;
    Scale(card, {full, Same, Same}, 0.5f).By(OutBack).After(0.3f);
    Prefs::Set("isCertificateUnlockPopupShow", 0);
    gamePlaySound::Instance->PlayBtnClip(soundclip);
    gameInputController::Instance->DisableInputForDelay(2.2f);
}

void CertificateUnlockPopup::WhenDisabled()
{
    if (CloseAnim::Instance) CloseAnim::Instance->Close_Right->Show();
}

/// It flies away to the others.
void CertificateUnlockPopup::onCollectButtoClick()
{
    if (!gameInputController::Instance->canInput) return;
    gameInputController::Instance->DisableInputForDelay(0.2f);
    Move(card, {400, -300}, 0.2f).By(InQuad);
    Scale(card, {0.03f, 0.03f, 1}, 0.2f).By(InQuad);
    CallAfter(0.2f, [this] { CloseInvoke(); });
}

void CertificateUnlockPopup::onCloseButtonClick()
{
    if (!gameInputController::Instance->canInput) return;
    gameInputController::Instance->DisableInputForDelay(0.9f);
    gamePlaySound::Click();
    CallAfter(0.2f, [this] { CloseInvoke(); });
}

void CertificateUnlockPopup::CloseInvoke() { StackManager::Instance->Close(); }
