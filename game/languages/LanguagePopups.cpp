#include "game/languages/LanguagePopups.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/GameUIController.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/languages/DownloadingLanguage.h"
#include "game/localisation/LocaleManager.h"
#include "game/localisation/LocaleText_uGUI.h"
#include "game/localisation/TextFit.h"
#include "game/localisation/Words.h"
#include "kit/files/prefs.h"

REGISTER(SlowInternetConnectionErrorPopup)
REGISTER(PreferedLangugaeDownloadedPopup)

static Ref<DownloadingLanguage> Download()
{
    auto screen = StackManager::Instance->CanvasUI().Find("DownloadingLanguage");
    return screen ? screen->Get<DownloadingLanguage>() : Ref<DownloadingLanguage>();
}

// ---- wait?

void SlowInternetConnectionErrorPopup::Bind(Binder& b)
{
    b("btn_Wait", btn_Wait)("btn_Skip", btn_Skip)("btnClose", btnClose)("Close", &SlowInternetConnectionErrorPopup::Close)
     ("OnWaitButtonClick", &SlowInternetConnectionErrorPopup::OnWaitButtonClick)
     ("OnSkipButtonClick", &SlowInternetConnectionErrorPopup::OnSkipButtonClick);
}

void SlowInternetConnectionErrorPopup::AtFirstFrame()
{
    auto code = Prefs::GetText("SelectedLanguageForDownload", "EN");
    auto& languages = *LocaleManager::Instance;
    auto skip = btn_Skip->Get<Text>("Label");
    SpeakIn(code, *object);
    WriteWordsIn(code, *skip, languages.GetTextFromIDByLocaleCode("txt_ContinueIn", code),
        languages.GetTextFromIDByLocaleCode("txt_EnglishWord", code));
    TextFit::Fit(*skip);
    btn_Wait->Show(!isHideWaitBtn), btnClose->Show(isHideWaitBtn);
    if (!isHideWaitBtn) return;
    btn_Skip->position.x = (btn_Wait->position.x + btn_Skip->position.x) / 2;
    CallAfter(15, [] { DownloadingLanguage::StayInCurrentLanguage(); });
}

void SlowInternetConnectionErrorPopup::OnWaitButtonClick(Ref<Object> button)
{
    GameUIController::Instance().Press(button, 0, [this] {
        Close();
        if (auto download = Download()) download->CallAfter(10, [download] { download->AskWhetherToWait(true); });
    });
}

void SlowInternetConnectionErrorPopup::OnSkipButtonClick(Ref<Object> button)
{
    GameUIController::Instance().Press(button, 0, [] { DownloadingLanguage::StayInCurrentLanguage(); });
}

void SlowInternetConnectionErrorPopup::Close() { StackManager::Instance->Close(); }

// ---- it is there

bool PreferedLangugaeDownloadedPopup::IsShowLanguageReadyPopup()
{
    auto pack = AssetBundleManager::FirstLaunchPack();
    return !pack.empty() && Prefs::GetText("showPopupinmainmenu_" + pack) == pack && StackManager::Instance->IsHomeOnTop();
}

void PreferedLangugaeDownloadedPopup::Bind(Binder& b)
{
    b("buttonLeft_text_main", buttonLeft_text_main)("buttonLeft_text_sub", buttonLeft_text_sub)
     ("onOtherLanguageClick", &PreferedLangugaeDownloadedPopup::onOtherLanguageClick)
     ("onEnglishLanguageClick", &PreferedLangugaeDownloadedPopup::onEnglishLanguageClick);
}

void PreferedLangugaeDownloadedPopup::WhenEnabled()
{
    gameInputController::Instance->EnableInput();
    downloadedLanguage = Prefs::GetText("FirstLaunchDownloadingBundle", "EN");
    Prefs::Set("showPopupinmainmenu_" + AssetBundleManager::FirstLaunchPack(), "");
    auto& language = *LocaleManager::Instance->GetLocaleFromCode(downloadedLanguage);
    SpeakIn(downloadedLanguage, *object);
    WriteWordsIn(downloadedLanguage, *buttonLeft_text_main, language.languageTitle);
    WriteWordsIn("EN", *buttonLeft_text_sub, "(" + language.languageName + ")");
}

void PreferedLangugaeDownloadedPopup::onOtherLanguageClick(Ref<Object> button)
{
    GameUIController::Instance().Press(button, 0, [this] {
        StackManager::Instance->Close();
        DownloadingLanguage::Choose(downloadedLanguage);
    });
}

void PreferedLangugaeDownloadedPopup::onEnglishLanguageClick(Ref<Object> button)
{
    GameUIController::Instance().Press(button, 0, [] {
        StackManager::Instance->Close();
        AssetBundleManager::Instance->LoadEnglishBundle();
    });
}
