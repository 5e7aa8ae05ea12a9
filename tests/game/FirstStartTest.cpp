#include "../kit/Actor.h"
#include "../kit/OwnData.h"
#include "game/frame/StackManager.h"
#include "game/localisation/LocaleManager.h"
#include "game/languages/SelectLangugaeFromSystemLangaugeController.h"
#include "kit/device/device.h"
#include "kit/files/delivery.h"
#include "kit/files/prefs.h"
#include "kit/play/player.h"

/// The home of a device that somewhere in the world starts the game.
struct Start {
    OwnData data;
    NoOtherErrors atEnd;
    std::unique_ptr<World> world;
    ScriptPlayer fingers;

    Start(const std::string& language, const std::string& country, bool isOnline)
    {
        Delivery::source = ASSETS "/../packs";
        Device::answers.language = language, Device::answers.country = country, Device::answers.network = isOnline;
        Prefs::Set("IsShowCharIntroOnLaunch", 0);
        Again();
    }
    ~Start() { world.reset(), Device::answers = {}; }
    void Again()
    {
        world.reset();
        world = std::make_unique<World>();
        world->LoadScene("Scenes/Main");
        world->Play(7);
    }
    std::string Top() const { return StackManager::Instance->GetPeekScreenName(); }
    int Help() const { return Prefs::GetInt("AppLaunchCountForHelp", 1); }
};

TEST_CASE("the first start offers what suits the device and its country, later ones nothing")
{
    struct { std::string language, country; bool isOnline; std::string screen; } cases[] = {
        {"hi", "IN", true, "InitialLanguageSelect"}, {"de", "IN", true, "InitialLanguageSelect"}, {"en", "IN", true, "LanguageChangePopup"},
        {"hi", "AQ", true, "OnBoardingHelpPopup"}, {"hi", "IN", false, "OnBoardingHelpPopup"}};
    for (auto& [language, country, isOnline, screen] : cases) {
        INFO(language << " in " << country << (isOnline ? "" : ", offline"));
        Start start(language, country, isOnline);
        CHECK(start.Top() == screen);
        start.Again();
        CHECK(start.Top() == "MainScreen");
        CHECK(SelectLangugaeFromSystemLangaugeController::Instance->LaunchCountForInitalHelp == 2);
    }
}

TEST_CASE("the chosen language is spoken as soon as its pack is there, and the help follows once")
{
    struct { std::string device, box, spoken; } cases[] = {{"hi", "RightBox", "HI"}, {"hi", "LeftBox", "EN"}, {"de", "RightBox", "EN"}};
    Delivery::courses["germansound"].seconds = 60;
    for (auto& [device, box, spoken] : cases) {
        INFO(device << " " << box);
        Start start(device, "IN", true);
        start.fingers.Do("tap " + box);
        start.world->Play(1);
        start.fingers.Do("tap btnContinue"), start.fingers.Do("tap btnContinue");
        start.world->Play(2);
        CHECK(LocaleManager::Instance->currentLocale.languageLocale == spoken);
        bool isWaiting = device == "de";                       // German is still on its way
        CHECK(Prefs::GetText("LocaleCodeDownloading") == (isWaiting ? "DE" : ""));
        CHECK(start.Top() == (isWaiting ? "DownloadingLanguage" : "OnBoardingHelpPopup"));
        CHECK(start.Help() == (isWaiting ? 1 : 2));
    }
    Delivery::courses.clear();
}

TEST_CASE("the language of the device is always one that the game offers")
{
    struct { std::string stored, found; } cases[] = {{"HI", "HI"}, {"", "ZHsi"}, {"XX", "ZHsi"}};
    for (auto& [stored, found] : cases) {
        INFO("stored: " << stored);
        Start start("zh", "AQ", true);
        Prefs::Set("getDeviceSystemLanguage_V1.2.6", stored);
        CHECK(SelectLangugaeFromSystemLangaugeController::DeviceLanguage() == found);
        StackManager::Instance->SpawnUIScreen("InitialLanguageSelect");
        start.world->Play(1);
        CHECK(start.Top() == "InitialLanguageSelect");
    }
}
