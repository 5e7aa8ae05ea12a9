#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/localisation/LocaleManager.h"
#include "kit/device/device.h"
#include "kit/files/files.h"
#include "kit/files/prefs.h"
#include "kit/play/program.h"
#include "kit/ui/pointers.h"

/// --language starts the game as a finished choice of that language leaves it.
static const bool choosesLanguage = AtStartUp([] {
    if (!Device::answers.language) return;
    auto code = *Device::answers.language;
    for (auto key : {"currentLocaleCode", "GameLanguageAfterDownload", "SelectedLanguageForDownload"}) Prefs::Set(key, code);
    Prefs::Set("OtherLanguageIs", LocaleManager::GetAssetBundleNameFromCountryCode(code));
    for (auto key : {"LanguageSelectionAssetUpdate", "IsSystemLanguageDetectFlowShow", "NumberLocalizeHelpDisplayed"}) Prefs::Set(key, 1);
    Prefs::Set("AppLaunchCountForHelp", 3);
});

int main(int count, char** words)
{
    appName = "Tallymoons";
    World::scenes = {"Scenes/Loading", "Scenes/Main", "Scenes/Vehicle"};
    Program::screen = [](int depth) { return StackManager::Instance ? StackManager::Instance->PeekScreen(depth) : Ref<Object>(); };
    Program::open = [](const std::string& path) {
        constexpr std::string_view screens = "UIScreens/";
        bool isScreen = StackManager::Instance && path.starts_with(screens);
        if (isScreen) StackManager::Instance->SpawnUIScreen(path.substr(screens.size()));
        return isScreen;
    };
    Program::takesInput = [] { return gameInputController::Instance && gameInputController::Instance->canInput && Pointers::IsEnabled(); };
    return Program::Run(count, words);
}
