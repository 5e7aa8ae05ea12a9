#include "game/languages/SelectLangugaeFromSystemLangaugeController.h"
#include "game/content/AllInOneAssetBundleManager.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/gameplay/CarModeManager.h"
#include "game/gameplay/ModeBundleReleaser.h"
#include "game/grownups/NativeReview_Manager.h"
#include "game/keys/KeyBoardIntialHelp.h"
#include "game/keys/KeyboardNavigationController.h"
#include "game/languages/LanguagePopups.h"
#include "game/localisation/LocaleManager.h"
#include "kit/device/device.h"
#include "kit/files/prefs.h"

REGISTER(SelectLangugaeFromSystemLangaugeController)

void SelectLangugaeFromSystemLangaugeController::Bind(Binder& b)
{
    b("InvokeInvokeSpawnChangeLanguageInitialHelp", &SelectLangugaeFromSystemLangaugeController::InvokeInvokeSpawnChangeLanguageInitialHelp);
}

std::string SelectLangugaeFromSystemLangaugeController::DeviceLanguage()
{
    auto found = Prefs::GetText("getDeviceSystemLanguage_V1.2.6", "");
    return LocaleManager::Instance->GetLocaleFromCode(found) ? found : LocaleManager::Instance->getSystemLanguageCode();
}

// ---- each start

/// Who comes back from a game that is a scene of its own has not started anew.
void SelectLangugaeFromSystemLangaugeController::AtFirstFrame()
{
    if (!CarModeManager::Instance().allowNormalFlow) return NativeReview_Manager::NotifyReturnedFromGameplay();
    LaunchCountForInitalHelp = Prefs::CountUp("CurrentLaunchCountForInitalHelp");
    Prefs::CountUp("Shop_CurrentLaunchCountForInitalHelp");
    if (!ExplainsKeys()) return CheckForHelpFlow();
    Listen(KeyBoardIntialHelp::Closed, [this] { CheckForHelpFlow(); });
    CallAfter(0.8f, [] { StackManager::Instance->SpawnUIScreen("KeyBoardIntialHelp"); });
}

bool SelectLangugaeFromSystemLangaugeController::ComesFirst() const { return IsFirstChoice() || ExplainsKeys(); }

bool SelectLangugaeFromSystemLangaugeController::ExplainsKeys()
{
    return Device::IsDrivenByKeys() && KeyboardNavigationController::Instance->isKeyBoardHelpShowingOnLaunch;
}

void SelectLangugaeFromSystemLangaugeController::CheckForHelpFlow()
{
    if (IsFirstChoice()) return void(Run(SystemLanguageDetectFlow()));
    if (LaunchCountForInitalHelp > 1) EndFirstStart();
    if (Prefs::GetInt("AppLaunchCountForHelp", 1) != 2 || LaunchCountForInitalHelp != 2) return;
    Prefs::Set("AppLaunchCountForHelp", 3);
    Run(OfferLanguage());
}

/// The home has come, and nobody has chosen anything there yet.
Routine SelectLangugaeFromSystemLangaugeController::OfferLanguage()
{
    co_await Seconds(1.2f);
    co_await Until(&ModeBundleReleaser::IsAtIdleHome);
    if (PreferedLangugaeDownloadedPopup::IsShowLanguageReadyPopup()) StackManager::Instance->SpawnUIScreen("PreferedLangugaeDownloadedPopup");
}

/// One that was broken off never shows the help later, also when the device has killed the game.
void SelectLangugaeFromSystemLangaugeController::EndFirstStart()
{
    Prefs::Set("IsSystemLanguageDetectFlowShow", 1);
    if (Prefs::GetInt("AppLaunchCountForHelp", 1) == 1) Prefs::Set("AppLaunchCountForHelp", 2);
}

void SelectLangugaeFromSystemLangaugeController::WhenDisabled() { EndFirstStart(); }

// ---- the first one

Routine SelectLangugaeFromSystemLangaugeController::SystemLanguageDetectFlow()
{
    bool isOnline = AllInOneAssetBundleManager::Instance->IsInternetAvailable();
    co_await Seconds(0.8f);
    if (!isOnline) co_return SetPrefsForSelectLanguageFlow();

    auto country = Capitals(Device::Country());
    auto isSpokenHere = [&](const Locale& locale) {
        return std::any_of(locale.regionData.begin(), locale.regionData.end(), [&](auto& region) { return Capitals(region.regionId) == country; });
    };
    auto& locales = LocaleManager::Instance->locales;
    if (std::none_of(locales.begin(), locales.end(), isSpokenHere)) co_return SetPrefsForSelectLanguageFlow();
    StackManager::Instance->SpawnUIScreen(DeviceLanguage() == "EN" ? "LanguageChangePopup" : "InitialLanguageSelect");
}

bool SelectLangugaeFromSystemLangaugeController::IsFirstChoice() const
{
    return LaunchCountForInitalHelp == 1 && Prefs::GetInt("IsSystemLanguageDetectFlowShow") == 0;
}

void SelectLangugaeFromSystemLangaugeController::SetPrefsForSelectLanguageFlow()
{
    if (!IsFirstChoice()) return;
    Prefs::Set("IsSystemLanguageDetectFlowShow", 1);
    gameInputController::Instance->DisableInputForDelay(0.5f);                  // no tap opens anything else first
    CallAfter(0.2f, "InvokeInvokeSpawnChangeLanguageInitialHelp");
}

void SelectLangugaeFromSystemLangaugeController::InvokeInvokeSpawnChangeLanguageInitialHelp()
{
    if (Prefs::GetInt("AppLaunchCountForHelp", 1) != 1) return;
    auto& screens = *StackManager::Instance;
    if (screens.GetPeekScreenName() == "CommonPopup") screens.Close();
    // a notice is read first
    if (!screens.IsHomeOnTop()) return void(CallAfter(0.5f, "InvokeInvokeSpawnChangeLanguageInitialHelp"));
    Prefs::Set("AppLaunchCountForHelp", 2);
    screens.SpawnUIScreen("OnBoardingHelpPopup");
}
