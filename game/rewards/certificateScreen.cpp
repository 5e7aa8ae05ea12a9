#include "game/rewards/certificateScreen.h"
#include "game/content/AllInOneAssetBundleManager.h"
#include "game/frame/GameUIController.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/localisation/LocaleManager.h"
#include "game/localisation/TextFit.h"
#include "game/localisation/Words.h"
#include "game/rewards/CertificateZoomPopup.h"
#include "game/rewards/CertificatesManager.h"
#include "game/savedata/UserDataManager.h"
#include "kit/files/pack.h"
#include "kit/files/prefs.h"

REGISTER(certificateScreen)

void certificateScreen::Bind(Binder& b)
{
    b("certificateContainer", certificateContainer)("slot", slot)
     ("onPictureClick", &certificateScreen::onPictureClick)("onZoomButtonClick", &certificateScreen::onZoomButtonClick)
     ("onDownloadButtonClick", &certificateScreen::onDownloadButtonClick)("onShareButtonClick", &certificateScreen::onShareButtonClick)
     ("onPrintButtonClick", &certificateScreen::onPrintButtonClick);
}

void certificateScreen::AtFirstFrame()
{
    for (int id = 1; id <= CertificatesManager::certificates; ++id) {
        Object& hung = Copy(*slot, *certificateContainer);
        hung.name = "Certificate_" + std::to_string(id);
        hung.Get<Image>("Certificate_image")->sprite = Assets::FindSprite("certificate/certificate_" + std::to_string(id));
        hung.Show();
    }
    for (int id = CertificatesManager::certificates; id >= 1; --id)
        if (CertificatesManager::Instance->isCertificateUnlock(id)) certificateContainer->Find("Certificate_" + std::to_string(id))->SetOrder(0);
    if (auto last = certificateContainer->Find("Certificate_" + std::to_string(Prefs::GetInt("lastUnlockCertificateIndex", -1)))) last->SetOrder(0);
    DressAll();
}

static int IdOf(const Object& slot) { return slot.name.back() - '0'; }

void certificateScreen::Dress(Object& hung)
{
    auto& all = *CertificatesManager::Instance;
    int id = IdOf(hung);
    bool isEarned = all.isCertificateUnlock(id), isHere = isEarned && all.isCertificateBundleDownloaded(id),
        isComing = isEarned && !isHere && id == all.downloading;
    bool isSent = isHere && UserDataManager::IsNativeShareEnable();
    for (auto [part, shows] : {std::pair{"Lock_Icon", !isEarned}, {"btn_Zoom_icon", isHere},
                               {"Btn_Download", isEarned && !isHere && !isComing}, {"Icon_Downloding", isComing},
                               {"Bn_Share", isSent}, {"Bn_Print", isSent}})
        hung.Find(part)->Show(shows);
    hung.Get<Image>("Certificate_image")->material.shader = isEarned ? "" : "grey";
    WriteWords(*hung.Get<Text>("Title"), LocaleManager::Instance->GetTextFromID("txt_certi_title_" + std::to_string(id)));
    auto task = "Tly_Task_" + std::to_string(id) + (isEarned ? "_End" : "_Start");
    auto name = hung.Get<Text>("certificate_name");
    WriteWords(*name, WithGameDigits(LocaleManager::Instance->GetTextFromID(task)));
    name->object->position.x = isSent ? -84 : 0, name->object->size.x = isSent ? 180 : 344;      // the buttons stand beside it
    TextFit::Fit(*name, task);
}

void certificateScreen::DressAll()
{
    for (auto& hung : certificateContainer->Children()) Dress(*hung);
}

// ---- the large pictures

void certificateScreen::WhenEnabled()
{
    CertificatesManager::Instance->setParentFlag(false);
    Listen(CertificatesManager::OnCertificateDownloadCompleted, [this](int id, bool success) {
        DressAll();
        if (success && object->alpha > 0 && StackManager::Instance->GetPeekScreenName() == "Toy-StickerCollector") CertificateZoomPopup::Open(id);
    });
    Cancel("ShowProgress");
    CallEvery(0, 0.25f, [this] { ShowProgress(); }, "ShowProgress");
}

void certificateScreen::ShowProgress()
{
    int downloading = CertificatesManager::Instance->downloading;
    if (!downloading) return;
    int percent = int(AllInOneAssetBundleManager::Instance->downloadingProgress);
    auto ring = certificateContainer->Find("Certificate_" + std::to_string(downloading))->Find("Icon_Downloding");
    ring->Find("Ring")->Get<Image>()->amount = float(percent) / 100;
    ring->Find("per_icon")->Get<Text>()->text = std::to_string(percent) + "%";
}

void certificateScreen::onDownloadButtonClick(Ref<Object> button)
{
    if (CertificatesManager::Instance->downloading) return;
    GameUIController::Instance().Press(button, 0, [this, button] {
        if (!AllInOneAssetBundleManager::Instance->IsInternetAvailable())
            return void(StackManager::Instance->SpawnUIScreen("NoInternetConnectionErrorPopup"));
        CertificatesManager::Instance->AskGrownUp(ScreenToOpen::certificate, *this, [this, button] {
            CertificatesManager::Instance->DownloadAssetFromServer(IdOf(*button->Parent()));
            DressAll();
        });
    });
}

// ---- one is touched

void certificateScreen::onPictureClick(Ref<Object> picture)
{
    auto lock = picture->Parent()->Find("Lock_Icon"), zoom = picture->Parent()->Find("btn_Zoom_icon"),
        download = picture->Parent()->Find("Btn_Download");
    if (lock->IsShown()) {
        gamePlaySound::Click();
        Punch(lock, &Object::rotation, {0, 0, 14}, 0.5f, 4);
    } else if (zoom->IsShown()) onZoomButtonClick(zoom);
    else if (download->IsShown()) onDownloadButtonClick(download);
}

void certificateScreen::onZoomButtonClick(Ref<Object> button)
{
    GameUIController::Instance().Press(button, 0, [button] { CertificateZoomPopup::Open(IdOf(*button->Parent())); });
}

/// First it wants a name.
void certificateScreen::Send(Ref<Object> button, bool prints)
{
    if (UserDataManager::GetPrefsValueString("CertificateChildName").empty()) return onZoomButtonClick(button);
    GameUIController::Instance().Press(button, 0, [this, button, prints] {
        int id = IdOf(*button->Parent());
        CertificatesManager::Instance->AskGrownUp(ScreenToOpen::certificate, *this, [this, id, prints] { Run(TakePicture(id, prints)); });
    });
}

/// Beyond the edge of the screen, once its words have found their size.
Routine certificateScreen::TakePicture(int certificateID, bool prints)
{
    CertificatesManager::currentlyZoomCertificate = certificateID;
    Object& card = Create("UIScreens/Certificates/certificate_" + std::to_string(certificateID), *object);
    card.position = {0, 4000};
    co_await Seconds(0.2f);

    SendCertificate(card, prints);
    card.Destroy();
}
