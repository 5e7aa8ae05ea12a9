#include "game/rewards/CertificateUnlockPopup.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/CloseAnim.h"
#include "game/localisation/Words.h"
#include "game/localisation/LocaleManager.h"
#include "kit/files/prefs.h"

REGISTER(CertificateUnlockPopup)

/// When it goes, the game under it goes on with its next item.
static const bool closes = BackRule::Add("CertificateGetPopup", [](StackManager& stack, Object& popup) {
    stack.PopScreeen();
    popup.Destroy();
    if (CloseAnim::instance) {
        CloseAnim::instance->CanNext = true;
        CloseAnim::instance->OnNext();
    }
    return Ref(popup);
});

void CertificateUnlockPopup::Bind(Binder& b)
{
    b("certificateNameTxt", certificateNameTxt)("soundclip", soundclip)("onCollectButtoClick", &CertificateUnlockPopup::onCollectButtoClick);
}

void CertificateUnlockPopup::WhenEnabled()
{
    if (CloseAnim::instance) CloseAnim::instance->Close_Right->Hide();
    CallAfter(0.5f, [this] { gamePlaySound::instance->PlayBtnClip(AssetBundleManager::LoadAudioFromAssetBundle("congratulation_you_got_a_certificate")); });
}

void CertificateUnlockPopup::AtFirstFrame()
{
    auto id = std::to_string(Prefs::GetInt("lastUnlockCertificateIndex"));
    WriteWords(*certificateNameTxt, WithGameDigits(LocaleManager::Instance->GetTextFromID("Tly_Task_" + id + "_End")));
    Prefs::Set("isCertificateUnlockPopupShow", 0);
    gamePlaySound::instance->PlayBtnClip(soundclip);
    gameInputController::instance->DisableInputForDelay(2.2f);
}

void CertificateUnlockPopup::WhenDisabled()
{
    if (CloseAnim::instance) CloseAnim::instance->Close_Right->Show();
}

void CertificateUnlockPopup::onCollectButtoClick()
{
    if (!gameInputController::instance->canInput) return;
    gameInputController::instance->DisableInputForDelay(0.2f);
    CallAfter(0.2f, [this] { CloseInvoke(); });
}

void CertificateUnlockPopup::CloseInvoke() { StackManager::Instance->OnBackButtonPressed(true, false); }
