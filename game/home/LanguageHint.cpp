#include "game/home/LanguageHint.h"
#include "game/frame/StackManager.h"
#include "game/gameplay/HelpingHand.h"
#include "game/languages/SelectLangugaeFromSystemLangaugeController.h"
#include "game/localisation/LocaleManager.h"
#include "game/localisation/LocaleText_uGUI.h"
#include "game/localisation/Words.h"
#include "kit/files/prefs.h"

REGISTER(ManageHandOnOffStatus)
REGISTER(HelpTextChangeLanguage)
REGISTER(MainMenuLanguageBubble)

void ManageHandOnOffStatus::WhenEnabled()
{
    Listen(StackManager::OnScreenStatusUpdatedEvent, [this](bool, std::string) { Follow(); });
    Listen(LocaleManager::OnLocaleChangedEvent, [this](Locale locale) {
        if (locale.languageLocale == "EN" || Prefs::GetInt("ShowChangeLanguageButtonHelp_1") != 1) return;
        Prefs::Set("ShowChangeLanguageButtonHelp_1", 2);    // somebody knows the way
        Follow();
    });
    Follow();
}

void ManageHandOnOffStatus::Follow()
{
    Stop("words");
    ChangeLanguageHere->Hide();
    auto hand = HelpButton->Get<HelpingHand>();
    if (!StackManager::Instance->IsHomeOnTop() || Prefs::GetInt("ShowChangeLanguageButtonHelp_1") != 1) return hand->Stop();
    if (!HelpButton->IsShown()) hand->Tap(object);

    auto& start = *SelectLangugaeFromSystemLangaugeController::Instance;
    bool isCertificateDue = StackManager::Instance->isBackFromGamePlay && Prefs::GetInt("isCertificateUnlockMaskPopupShow") == 1;
    if (std::exchange(start.isAppLaunchHelpShow, false) && isCertificateDue && start.LaunchCountForInitalHelp <= 3) Run(OfferLanguages(), "words");
}

Routine ManageHandOnOffStatus::OfferLanguages()
{
    co_await Seconds(SelectLangugaeFromSystemLangaugeController::Instance->LaunchCountForInitalHelp % 2 ? 1.5f : 3.7f);
    ChangeLanguageHere->Show();
}

void MainMenuLanguageBubble::WhenEnabled()
{
    auto write = [this] { WriteWords(*title, LocaleManager::Instance->currentLocale.languageTitle); };
    Listen(LocaleManager::OnLocaleChangedEvent, [write](Locale) { write(); });
    write();
}

void HelpTextChangeLanguage::AtFirstFrame() { SpeakIn(SelectLangugaeFromSystemLangaugeController::DeviceLanguage(), *object); }
