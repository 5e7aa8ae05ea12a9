#include "game/languages/DownloadingLanguage.h"
#include "game/content/AllInOneAssetBundleManager.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/GameUIController.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/languages/LanguagePopups.h"
#include "game/languages/SelectLangugaeFromSystemLangaugeController.h"
#include "game/localisation/ArabicLanguageController.h"
#include "game/localisation/ConstantData.h"
#include "game/localisation/LocaleText_uGUI.h"
#include "game/localisation/Words.h"
#include "kit/files/prefs.h"

REGISTER(DownloadingLanguage)
REGISTER(DownloadRing)

static const bool backKey = BackRule::Add("DownloadingLanguage", [](StackManager& screens, Object& screen) {
    screen.Get<DownloadingLanguage>()->OnEscapeBtnPressed();
    return screens.PeekScreen();
});

void DownloadingLanguage::Bind(Binder& b)
{
    b("downloadingContent", downloadingContent)("closeButton", closeButton)("OnCloseButtonPressed", &DownloadingLanguage::OnCloseButtonPressed);
}

void DownloadingLanguage::Choose(const std::string& code)
{
    auto& packs = *AssetBundleManager::Instance;
    auto& start = *SelectLangugaeFromSystemLangaugeController::Instance;
    auto pack = LocaleManager::GetAssetBundleNameFromCountryCode(code);
    Prefs::Set("LocaleCodeDownloading", code);
    Prefs::Set("SelectedLanguageForDownload", code);
    Prefs::Set("FirstLaunchDownloadingBundle", start.IsFirstChoice() ? code : "");
    bool isHere = code == "EN" || packs.isBundleContains(pack);
    if (!isHere) StackManager::Instance->SpawnUIScreen("DownloadingLanguage");
    packs.CacheOrDownloadAssetBundleCall(pack);
    if (isHere) start.SetPrefsForSelectLanguageFlow();
}

void DownloadingLanguage::StayInCurrentLanguage()
{
    auto code = LocaleManager::Code();
    Prefs::Set("SelectedLanguageForDownload", code);
    AssetBundleManager::Instance->CacheOrDownloadAssetBundleCall(LocaleManager::GetAssetBundleNameFromCountryCode(code));
}

void DownloadingLanguage::WhenEnabled()
{
    auto& languages = *LocaleManager::Instance;
    auto code = Prefs::GetText("LocaleCodeDownloading", "EN");
    SpeakIn(code, *object);
    WriteWordsIn(code, *downloadingContent, languages.GetTextFromIDByLocaleCode("txtDownloadingBundle", code),
        languages.GetLocaleFromCode(code)->languageTitle);
    Listen(AssetBundleManager::OnDownloadAssetBundle, [this](std::shared_ptr<Pack> pack) { OnDownloadAssetBundleCalled(bool(pack)); });
    CallAfter(10, [this] { EnableCloseButton(); });
    object->alpha = 0;                                      // who needn't wait sees nothing of it
    Fade(object, 1, 0.2f).After(0.3f).AtStart([this] { object->Find("Friend")->Show(); });
}

// ---- it takes long

void DownloadingLanguage::EnableCloseButton()
{
    closeButton->Show();
    AskWhetherToWait(false);
}

void DownloadingLanguage::AskWhetherToWait(bool isLastTime)
{
    if (!SelectLangugaeFromSystemLangaugeController::Instance->IsFirstChoice()) return;
    StackManager::Instance->SpawnUIScreen("SlowInternetConnectionErrorPopup").Get<SlowInternetConnectionErrorPopup>()->isHideWaitBtn = isLastTime;
}

void DownloadingLanguage::OnEscapeBtnPressed() { if (closeButton->IsShown()) StayInCurrentLanguage(); }

void DownloadingLanguage::OnCloseButtonPressed(Ref<Object> button)
{
    GameUIController::Instance().Press(button, 0, [] { StayInCurrentLanguage(); });
}

// ---- it is over

/// Whatever ended the wait, the screen goes. A failure is told, and the game stays as it was.
void DownloadingLanguage::OnDownloadAssetBundleCalled(bool arrived)
{
    if (std::exchange(isOver, true)) return;
    auto& screens = *StackManager::Instance;
    if (screens.GetPeekScreenName() == "SlowInternetConnectionErrorPopup") screens.Close();
    screens.Dismiss(*object);
    screens.EventFireForScreenChange();
    if (!arrived) {
        SpeakIn(Prefs::GetText("LocaleCodeDownloading"),
            screens.SpawnUIScreen(ConstantData::ISRunningLowMemory(50) ? "LowStorageErrorPopup" : "NoInternetConnectionErrorPopup"));
        StayInCurrentLanguage();
    }
    SelectLangugaeFromSystemLangaugeController::Instance->SetPrefsForSelectLanguageFlow();
}

// ---- how far it is

/// Tamil and Malayalam count in the usual digits here.
void DownloadRing::EachFrame()
{
    auto code = Prefs::GetText("LocaleCodeDownloading", "EN");
    float percent = AllInOneAssetBundleManager::Instance->downloadingProgress, turn = (90 - 3.6f * percent) * float(M_PI) / 180;
    auto number = std::to_string(int(percent));
    percentage->text = (code == "TA" || code == "ML" ? number : ArabicLanguageController::NumberConvertToArabic(number, code)) + "%";
    fill->amount = percent / 100;
    moon->position = Vec3{std::cos(turn), std::sin(turn)} * 95;
    moon->rotation.z = -3.6f * percent;
}
