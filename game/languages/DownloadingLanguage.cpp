#include "game/languages/DownloadingLanguage.h"
#include "game/content/AllInOneAssetBundleManager.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/GameUIController.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/languages/SelectLangugaeFromSystemLangaugeController.h"
#include "game/localisation/LocaleManager.h"
#include "game/localisation/Words.h"
#include "kit/files/prefs.h"

REGISTER(DownloadingLanguage)

static const bool backKey = BackRule::Add("DownloadingLanguage", [](StackManager& screens, Object& screen) {
    screen.Get<DownloadingLanguage>()->OnEscapeBtnPressed();
    return screens.PeekScreen();
});

void DownloadingLanguage::Bind(Binder& b)
{
    b("downloadingProgress", downloadingProgress)("downloadingContent", downloadingContent)("closeButton", closeButton)
     ("OnCloseButtonPressed", &DownloadingLanguage::OnCloseButtonPressed);
}

void DownloadingLanguage::Choose(const std::string& code)
{
    auto& packs = *AssetBundleManager::Instance;
    auto pack = LocaleManager::GetAssetBundleNameFromCountryCode(code);
    Prefs::Set("LocaleCodeDownloading", code);
    Prefs::Set("SelectedLanguageForDownload", code);
    AssetBundleManager::isLanguagePatchBundleDownloading = false;
    bool isLoaded = packs.isBundleContains(pack);
    if (!isLoaded) StackManager::Instance->SpawnUIScreen("DownloadingLanguage");
    packs.CacheOrDownloadAssetBundleCall(pack);
    if (isLoaded) SelectLangugaeFromSystemLangaugeController::Instance->SetPrefsForSelectLanguageFlow();
}

void DownloadingLanguage::StayInCurrentLanguage()
{
    auto& packs = *AssetBundleManager::Instance;
    auto code = LocaleManager::Code();
    Prefs::Set("SelectedLanguageForDownload", code);
    if (code == "EN") packs.Run(packs.LoadEnglishBundle());
    else packs.CacheOrDownloadAssetBundleCall(LocaleManager::GetAssetBundleNameFromCountryCode(code));
}

void DownloadingLanguage::WhenEnabled()
{
    auto code = Prefs::GetText("LocaleCodeDownloading", "EN");
    WriteWordsIn(code, *downloadingContent, LocaleManager::Instance->GetTextFromIDByLocaleCode("txtReadyBundle", code));
    Listen(AssetBundleManager::OnDownloadAssetBundle, [this](std::shared_ptr<Pack> pack) { OnDownloadAssetBundleCalled(bool(pack)); });
    CallAfter(10, [this] { EnableCloseButton(); });
}

void DownloadingLanguage::EachFrame()
{
    downloadingProgress->text = std::to_string(int(AllInOneAssetBundleManager::Instance->downloadingProgress)) + "%";
}

void DownloadingLanguage::EnableCloseButton() { closeButton->Show(); }

void DownloadingLanguage::OnEscapeBtnPressed() { if (closeButton->IsShown()) StayInCurrentLanguage(); }

void DownloadingLanguage::OnCloseButtonPressed(Ref<Object> button)
{
    GameUIController::Instance().Press(button, 0, [] { StayInCurrentLanguage(); });
}

/// Whatever ended the wait, the screen goes. A failure is told, and the game stays as it was.
void DownloadingLanguage::OnDownloadAssetBundleCalled(bool arrived)
{
    if (std::exchange(isOver, true)) return;
    auto& screens = *StackManager::Instance;
    screens.TakeOut(object);
    screens.EventFireForScreenChange();
    object->Destroy();
    if (!arrived) {
        StayInCurrentLanguage();
        if (!screens.CanvasUI().Find("NoInternetConnectionErrorPopup")) screens.SpawnUIScreen("NoInternetConnectionErrorPopup");
    }
    SelectLangugaeFromSystemLangaugeController::Instance->SetPrefsForSelectLanguageFlow();
}
