/*
 * Launches the game on a simulated device and checks which screen, language, digits and downloads
 * follow from the device's language, country, network and free space. A case builds a fixture that
 * owns a World, sends it finger commands and calls Play between them, so that the game has time to
 * answer. What the game learns of its surroundings comes from statics such as Device::answers,
 * Delivery::courses and ShopController::pages. They outlive a World, so they have to be set before
 * the moment that reads them and put back for the cases that follow. A later launch is made by
 * replacing the World while the preferences stay.
 */
#include "AtTheGate.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/BgmusicChange.h"
#include "game/frame/StackManager.h"
#include "game/grownups/OurStoryDownloadController.h"
#include "game/grownups/OurStory_Video.h"
#include "game/grownups/ShopController.h"
#include "game/languages/DownloadingLanguage.h"
#include "game/languages/SelectLangugaeFromSystemLangaugeController.h"
#include "game/localisation/ConstantData.h"
#include "game/localisation/LocaleManager.h"
#include "game/rewards/CertificateZoomPopup.h"
#include "game/savedata/UserDataManager.h"
#include "kit/device/device.h"
#include "kit/draw/camera.h"
#include "kit/files/delivery.h"
#include "kit/files/prefs.h"
#include "kit/play/player.h"

/// The home of a device that somewhere in the world starts the game.
struct Start {
    // Declared before the world, so it is constructed first and destroyed after it.
    OwnData data;
    NoOtherErrors atEnd;
    // Empty until Again() fills it, because the constructor body has to set the answers of the
    // device before a scene is loaded.
    std::unique_ptr<World> world;
    ScriptPlayer fingers;

    // Ends with the first launch already played, so a case finds the first screen open and must
    // make its own World if it wants to act earlier.
    Start(const std::string& language, const std::string& country, bool isOnline)
    {
        // ASSETS has to be a string literal, since the compiler joins it with the text behind it.
        Delivery::source = ASSETS "/../packs";
        Device::answers.language = language, Device::answers.country = country, Device::answers.network = isOnline;
        // Written before Again(), so that it already holds during the first launch.
        Prefs::Set("IsShowCharIntroOnLaunch", 0);
        Again();
    }
    // The world goes first, so nothing in it sees the answers change while it still lives.
    ~Start() { world.reset(), Device::answers = {}; }
    // Closes the game and starts it anew on the same device. No preference is touched here, so a
    // second call is a later launch and not another first one.
    void Again()
    {
        // make_unique builds the new World before the assignment would drop the old one, so
        // without this line two of them would exist for a moment.
        world.reset();
        world = std::make_unique<World>();
        world->LoadScene("Scenes/Main");
        world->Play(7);
    }
    std::string Top() const { return StackManager::Instance->GetPeekScreenName(); }
    // A missing entry reads as 1, so 1 is also the answer while nothing has been stored yet.
    int Help() const { return Prefs::GetInt("AppLaunchCountForHelp", 1); }
};

// Start makes the first launch and Again() the second. In India a device in Hindi or German gets
// the list of languages and one in English the popup; with the country AQ, or offline in India,
// Hindi leads straight to the help.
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
        // Start and Again() are two launches on the same preferences, hence 2.
        CHECK(SelectLangugaeFromSystemLangaugeController::Instance->LaunchCountForInitalHelp == 2);
    }
}

// Start plays seven seconds before a case can act, which is too late for a quick finger. So its
// launch is thrown away, the keys that remember it are deleted, and a second first launch is
// played in small steps.
TEST_CASE("on the first start no quick finger opens a game before the help")
{
    Start start("hi", "AQ", true);
    // The old world has to be gone before the keys are deleted, or it could still write them
    // again.
    start.world.reset();
    for (auto key : {"CurrentLaunchCountForInitalHelp", "IsSystemLanguageDetectFlowShow", "AppLaunchCountForHelp"}) Prefs::Delete(key);
    start.world = std::make_unique<World>();
    start.world->LoadScene("Scenes/Main");
    // Fifteen steps of 0.05 s, with a tap after each, cover about the first 0.75 s of the launch.
    for (int tap = 0; tap < 15; ++tap) start.world->Play(0.05f), start.fingers.Do("tap 640 250");
    start.world->Play(5);
    CHECK(start.Top() == "OnBoardingHelpPopup");
    // The home lies directly below the help, so none of the taps has put a game between them.
    CHECK(StackManager::Instance->PeekScreen(1)->name == "MainScreen");
}

// The choice is on the screen when the game is killed. The next launch doesn't bring the list
// back, but shows a hand that points to the change of language.
TEST_CASE("who loses the first start to a killed game finds the way to the language, and is asked for digits later")
{
    Start start("hi", "IN", true);
    REQUIRE(start.Top() == "InitialLanguageSelect");
    // CurrentLaunchCountForInitalHelp is not among them, unlike in the case before: the launch is
    // still remembered, so the next one leads to MainScreen.
    auto keys = {"IsSystemLanguageDetectFlowShow", "AppLaunchCountForHelp"};
    start.world.reset();
    for (auto key : keys) Prefs::Delete(key);               // nobody had the time to write them
    start.Again();
    CHECK(start.Top() == "MainScreen");
    start.fingers.Do("see LanguageChangeHand");
    // The entry was deleted and would read as 1, so the 3 was written during this last launch.
    CHECK(start.Help() == 3);
}

// RightBox stands for the language of the device and LeftBox for English. German is chosen with
// RightBox too, but English goes on being spoken because its pack is not there yet.
TEST_CASE("the chosen language is spoken as soon as its pack is there, and the help follows once")
{
    struct { std::string device, box, spoken; } cases[] = {{"hi", "RightBox", "HI"}, {"hi", "LeftBox", "EN"}, {"de", "RightBox", "EN"}};
    // Far longer than the few seconds that are played below, so the download is still running at
    // the checks.
    Delivery::courses["germansound"].seconds = 60;
    for (auto& [device, box, spoken] : cases) {
        INFO(device << " " << box);
        Start start(device, "IN", true);
        start.fingers.Do("tap " + box);
        start.world->Play(1);
        // The second tap follows without any Play between, as from an impatient finger. The checks
        // below expect what one choice brings, with the help counted once.
        start.fingers.Do("tap btnContinue"), start.fingers.Do("tap btnContinue");
        start.world->Play(2);
        CHECK(LocaleManager::Instance->currentLocale.languageLocale == spoken);
        bool isWaiting = device == "de";                       // German is still on its way
        CHECK(start.Top() == (isWaiting ? "DownloadingLanguage" : "OnBoardingHelpPopup"));
        // While the game waits for the pack the help hasn't been opened, so its count stays at 1.
        CHECK(start.Help() == (isWaiting ? 1 : 2));
    }
    // Otherwise German would take 60 s in later cases as well.
    Delivery::courses.clear();
}

TEST_CASE("once the first choice is over, a parent finds the game's language marked, and the way back")
{
    Start start("hi", "IN", true);
    // Captures the fixture by reference and gives two seconds to each command, so the screens have
    // settled before the next one.
    auto play = [&](const std::string& command) { start.fingers.Do(command), start.world->Play(2); };
    // No box is touched before btnContinue, and the list further down then has English marked and
    // not Hindi.
    play("tap btnContinue"), play("wait 4"), play("tap btnCloseHelp");
    StackManager::Instance->SpawnUIScreen("LanguageChangePopup"), start.world->Play(1);
    start.fingers.Do("see ScrollContent/EN/Selected"), start.fingers.Do("miss ScrollContent/HI/Selected");
    play("key Escape");
    CHECK(start.Top() == "MainScreen");
}

// Nothing is scrolled between the opening of the list and the tap, so the language looked for has
// to be within reach from the start. The rows ask for the language of the country as well as for
// the one the game speaks.
TEST_CASE("in the list of languages those that are spoken nearby stay in sight")
{
    struct { std::string country, speaks, looksFor; } cases[] = {{"DE", "EN", "DE"}, {"DE", "EN", "EN"}, {"IN", "FR", "HI"}, {"DE", "SW", "SW"}};
    for (auto& [country, speaks, looksFor] : cases) {
        INFO(looksFor << " in " << country);
        AtTheGate parent(speaks);
        // Set after the fixture has started the game but before the popup is made, which is early
        // enough for the order of the list.
        Device::answers.country = country;
        StackManager::Instance->SpawnUIScreen("LanguageChangePopup"), parent.world->Play(1.5f);
        parent.Do("tap ScrollContent/" + looksFor), parent.world->Play(0.5f);
        parent.Do("see ScrollContent/" + looksFor + "/Selected");
    }
}

// A stored HI is taken although the device speaks zh. A stored XX is not taken over, and the
// answer is then found from the device, which gives ZHsi.
TEST_CASE("the language of the device is always one that the game offers")
{
    struct { std::string stored, found; } cases[] = {{"HI", "HI"}, {"", "ZHsi"}, {"XX", "ZHsi"}};
    for (auto& [stored, found] : cases) {
        INFO("stored: " << stored);
        Start start("zh", "AQ", true);
        // Written after the launch, so that it replaces whatever the launch itself may have stored
        // under this key.
        Prefs::Set("getDeviceSystemLanguage_V1.2.6", stored);
        CHECK(SelectLangugaeFromSystemLangaugeController::DeviceLanguage() == found);
        // The screen is opened as well, to show that it copes with the code that was found.
        StackManager::Instance->SpawnUIScreen("InitialLanguageSelect");
        start.world->Play(1);
        CHECK(start.Top() == "InitialLanguageSelect");
    }
}

/// A first start on a device in German, whose pack takes so long from the choice on: it sets out some seconds before.
struct LateGerman : Start {
    // The comma stores the course first and then yields "de" as the argument, so the course is in
    // place before the constructor of Start launches the game. The 7 added are the seconds that
    // Again() plays: LateGerman(15) gives a course of 22 s, of which about 15 are left at the
    // choice. A negative number ends it within the launch, as -4 gives 3 s.
    explicit LateGerman(float seconds, Delivery::Error error = Delivery::Error::None)
        : Start((Delivery::courses["germansound"] = {seconds + 7, error}, "de"), "DE", true) {}
    // Runs before the destructor of Start, so the courses are cleared while the world still
    // stands; no time is played between the two.
    ~LateGerman() { Delivery::courses.clear(); }
    // Takes two seconds, one for each Do, which counts in the sums of the cases below.
    void Choose() { Do("tap RightBox"), Do("tap btnContinue"); }
    // Adds a second to each command, so "wait 10" moves the game on by about eleven.
    void Do(const std::string& command) { fingers.Do(command), world->Play(1); }
    // Returns the code of the language and at the same time checks that the loaded bundle and the
    // stored name belong to it. A bundle must be loaded, since it is dereferenced.
    std::string Speaks() const
    {
        auto& code = LocaleManager::Code();
        CHECK(AssetBundleManager::downloadedBundle->Name() == LocaleManager::GetAssetBundleNameFromCountryCode(code));
        CHECK(Prefs::GetText("OtherLanguageIs") == AssetBundleManager::downloadedBundle->Name());
        return code;
    }
};

TEST_CASE("who waits for a language is asked after ten seconds, and what is spoken, written and marked agree")
{
    // With 4 s the pack comes before any question. With 15 s the question comes after ten, and the
    // answer decides between German and English. With 60 s even a patient child ends up with
    // English, because the game gives up waiting about 40 s after the choice.
    struct { float seconds; std::vector<std::string> commands; std::string spoken, then; } cases[] = {
        {4, {"wait 6"}, "DE", "OnBoardingHelpPopup"},
        {15, {"wait 10", "tap btn_Wait", "wait 8"}, "DE", "OnBoardingHelpPopup"},
        {15, {"wait 10", "tap btn_Skip"}, "EN", "OnBoardingHelpPopup"},
        {60, {"wait 10", "tap btn_Wait", "wait 27"}, "EN", "OnBoardingHelpPopup"}};
    for (auto& [seconds, commands, spoken, then] : cases) {
        INFO(seconds << " s, " << commands.size() << " commands");
        LateGerman start(seconds);
        start.Choose();
        // A copy and not a reference, because the short names are replaced by paths within the
        // popup and the table should keep its own.
        for (auto command : commands) {
            if (command == "tap btn_Wait") command = "tap SlowInternetConnectionErrorPopup/Panel/Wait";
            if (command == "tap btn_Skip") command = "tap SlowInternetConnectionErrorPopup/Panel/OK";
            start.Do(command);
        }
        CHECK(start.Speaks() == spoken);
        CHECK(start.Top() == then);
    }
}

// The pack arrives after the child has stopped waiting. The places are where the child is at that
// moment, or, for away, that the offer is left to the next launch.
TEST_CASE("a language that came too late is offered at home at once, after a game, or at the second start")
{
    enum Place { help, home, game, away };
    for (auto place : {help, home, game, away}) {
        INFO(int(place));
        // Up to the tap on OK about 14 s pass: 2 for Choose, 11 for the wait and 1 for the tap. So
        // 16 s is still too late there. Closing the help takes 6 more, which makes 20, and so home
        // and game need 24 s to be overtaken by the pack in the right place.
        LateGerman start(place == help || place == away ? 16 : 24);
        start.Choose();
        start.Do("wait 10");
        start.Do("tap SlowInternetConnectionErrorPopup/Panel/OK");
        if (place == home || place == game) start.Do("wait 4"), start.Do("tap btnCloseHelp");
        if (place == game) start.Do("tap box3"), start.Do("wait 4");
        CHECK(start.Top() == (place == game ? "TouchNumberMode" : place == home ? "MainScreen" : "OnBoardingHelpPopup"));
        start.Do("wait 8");
        // The pack has arrived by now, but it doesn't change the language by itself; that takes
        // the tap on Other below.
        CHECK(start.Speaks() == "EN");
        if (place == help) start.Do("tap btnCloseHelp");
        if (place == game) StackManager::Instance->LeaveGame(), start.Do("wait 5");
        if (place == away) start.Again();
        REQUIRE(start.Top() == "PreferedLangugaeDownloadedPopup");
        start.Do("tap PreferedLangugaeDownloadedPopup/Panel/Other");
        start.Do("wait 1");
        CHECK(start.Speaks() == "DE");
        CHECK(start.Top() == "MainScreen");
        // Another launch shows that the offer isn't made twice and that the choice was stored.
        start.Again();
        CHECK(start.Top() == "MainScreen");
        CHECK(start.Speaks() == "DE");
    }
}

TEST_CASE("a download that fails is told at once, and the game stays as it was")
{
    struct { Delivery::Error error; std::int64_t free; std::string notice, says; } cases[] = {
        {Delivery::Error::NetworkError, 9999, "NoInternetConnectionErrorPopup", "txtInternetIssue"},
        {Delivery::Error::InsufficientStorage, 20, "LowStorageErrorPopup", "txtLowStorage"}};
    for (auto& [error, free, notice, says] : cases) {
        LateGerman start(-4, error);                         // for the second time, too
        // The table counts in megabytes, the device in bytes. The factor free has 64 bits, which
        // 9999 needs: the product is 10484711424.
        Device::answers.freeSpace = free * 1024 * 1024;
        start.Choose();
        start.Do("wait 5");
        REQUIRE(start.Top() == notice);
        // The notice is written in German, the language that was asked for, although the game goes
        // on in English.
        CHECK(StackManager::Instance->PeekScreen()->Get<Text>("Panel/Words")->text == LocaleManager::Instance->GetTextFromIDByLocaleCode(says, "DE"));
        start.Do("tap " + notice + "/Panel/OK");
        start.Do("wait 1");
        CHECK(start.Speaks() == "EN");
        CHECK(start.Top() == "OnBoardingHelpPopup");
    }
}

// The failure is due after 14 s. The child closes the waiting screen after 10.5 s and 6 more are
// played, which makes 16.5, so the failure falls into the time at home and must not bring up a
// notice.
TEST_CASE("who no longer waits for a language does not hear that it failed")
{
    ChildAtHome home;
    Delivery::courses["germansound"] = {14, Delivery::Error::NetworkError};
    DownloadingLanguage::Choose("DE");
    home.world->Play(10.5f);
    home.Do("tap DownloadingLanguage/Panel/Close"), home.world->Play(6);
    CHECK(StackManager::Instance->GetPeekScreenName() == "MainScreen");
    Delivery::courses.clear();
}

TEST_CASE("a parent who chooses a language without a network reads why in that language")
{
    ChildAtHome parent;
    Device::answers.network = false;
    StackManager::Instance->SpawnUIScreen("LanguageChangePopup"), parent.world->Play(2);
    parent.Do("tap ScrollContent/AF"), parent.world->Play(0.5f);
    parent.Do("tap LanguageChangePopup/Panel/btnContinue"), parent.world->Play(1);
    // The expected words are looked up in AF by name, because the current language of the game is
    // not the one the notice is written in.
    parent.Do("expect text NoInternetConnectionErrorPopup/Panel/Words = "
        + LocaleManager::Instance->GetTextFromIDByLocaleCode("txtInternetIssue", "AF"));
    // The network would otherwise stay off after this case.
    Device::answers = {};
}

TEST_CASE("digits are chosen once for each language, and all numbers follow")
{
    Start start("hi", "AQ", true);
    // The same count that Help() gives once the first help has opened, so the digits are what
    // comes next when that help is closed.
    Prefs::Set("AppLaunchCountForHelp", 2);
    Prefs::Set("ShowChangeLanguageButtonHelp_1", 2);
    DownloadingLanguage::Choose("HI");
    start.world->Play(2);
    start.fingers.Do("tap btnCloseHelp"), start.world->Play(2);
    REQUIRE(start.Top() == "NLBInitialHelp");
    start.fingers.Do("see directionArrow");
    CHECK_FALSE(ConstantData::isGameplayLocalized());
    start.fingers.Do("tap Panel/Other"), start.world->Play(0.5f);
    CHECK(ConstantData::isGameplayLocalized());
    start.fingers.Do("tap NLBInitialHelp/Panel/OK"), start.world->Play(1);
    // Opens the certificate, looks for the words and closes it again whatever was found, so it can
    // be called more than once.
    auto certificateSays = [&](const std::string& words) {
        CertificateZoomPopup::Open(1), start.world->Play(1);
        bool says = !start.fingers.Do("find " + words).empty();
        start.fingers.Do("tap CertificateZoomPopup/btnClose"), start.world->Play(1);
        return says;
    };
    CHECK(certificateSays("१ से २०"));
    start.Again();
    CHECK(start.Top() == "MainScreen");
    CHECK(ConstantData::isLetterSelectionScreenLocalized);
    start.fingers.Do("tap NumberTypeSelect/Switch"), start.world->Play(1);
    start.fingers.Do("miss directionArrow");
    // The point 30 700 lies in a corner of the 1280 by 720 screen, beside the board, and a tap
    // there closes it.
    start.fingers.Do("tap Panel/English"), start.fingers.Do("tap 30 700"), start.world->Play(1);
    CHECK(start.Top() == "MainScreen");
    CHECK_FALSE(ConstantData::isGameplayLocalized());
    // The word between the numbers stays Hindi; the switch changes the digits alone.
    CHECK(certificateSays("1 से 20"));
}

TEST_CASE("a parent changes the language back and forth, and each with digits of its own asks for them once")
{
    AtTheGate parent("AR", "ar", 2);
    Device::answers.country = "IN";
    parent.world->Play(3);
    // An empty answer means that the language brings no question. HI stands here twice and is
    // asked about both times, as another language came between.
    struct { std::string language, answer; } steps[] = {{"EN", ""}, {"HI", "Other"}, {"GU", "English"}, {"HI", "English"}};
    for (auto& [language, answer] : steps) {
        INFO(language << ' ' << answer);
        // Written anew in each round, so that the 0 expected below is the work of this one change
        // of language.
        UserDataManager::SetPrefsValue("teachmode", "1");   // numbers to practise, in the digits of now
        parent.Do("tap btn_SelectLanguage"), parent.world->Play(1.5f);
        // The gate for grown-ups is passed where it shows up and is not demanded.
        if (parent.Sees("GrownUPScreen")) parent.Pass(), parent.world->Play(1.5f);
        parent.Do("tap ScrollContent/" + language), parent.world->Play(1);
        parent.Do("tap LanguageChangePopup/Panel/btnContinue"), parent.world->Play(3);
        CHECK(LocaleManager::Code() == language);
        CHECK(UserDataManager::GetPrefsValueInt("teachmode", 1) == 0);
        CHECK(AssetBundleManager::downloadedBundle->Name() == LocaleManager::GetAssetBundleNameFromCountryCode(language));
        REQUIRE(StackManager::Instance->GetPeekScreenName() == (answer.empty() ? "MainScreen" : "NLBInitialHelp"));
        if (answer.empty()) continue;
        parent.Do("tap NLBInitialHelp/Panel/" + answer), parent.world->Play(0.5f);
        CHECK(ConstantData::isGameplayLocalized() == (answer == "Other"));
        parent.Do("tap NLBInitialHelp/Panel/OK"), parent.world->Play(2);
        CHECK(StackManager::Instance->GetPeekScreenName() == "MainScreen");
    }
}

TEST_CASE("the board of the digits leaves their switch free on every screen")
{
    for (auto [width, height] : {std::pair{1280, 720}, {1024, 768}, {2400, 1080}, {900, 900}}) {
        INFO(width << " x " << height);
        Start start("hi", "AQ", true);
        // Resized after the launch, so the layout has to follow the new size.
        Screen::Resize(width, height);
        LocaleManager::Instance->ChangeLocale("HI");
        start.world->Play(1);
        StackManager::Instance->SpawnUIScreen("NLBInitialHelp");
        start.world->Play(1);
        auto& canvas = StackManager::Instance->CanvasUI();
        Rect board = Camera::AreaOf(*canvas.Find("NLBInitialHelp/Panel")),
            free = Camera::AreaOf(*canvas.FindNamed("NumberTypeSelect")->Find("Switch"));
        // The board may end below the switch or lie wholly to its right or left; above it is not
        // accepted. The second pair of brackets is needed because doctest can't take apart an
        // expression with ||.
        CHECK((board.y + board.height <= free.y || board.x >= free.x + free.width || board.x + board.width <= free.x));
        Screen::Resize(1280, 720);
    }
}

TEST_CASE("the film comes by itself, is stopped, left and seen to its end, and the home's tune goes on")
{
    ChildAtHome home;
    // Looks the film up at each call, since the screen is closed and opened again within the case.
    auto at = [&] { return StackManager::Instance->CanvasUI().Get<Film>("OurStory_Video/Film"); };
    REQUIRE(OurStoryDownloadController::Instance->isVideoDownloadAtPath());
    OurStory_Video::Open();
    home.world->Play(3);
    CHECK(at()->Place() > 1);
    home.Do("tap 640 360"), home.world->Play(0.6f);
    home.Do("tap btn_Pause"), home.world->Play(2);
    float stopped = at()->Place();
    // The film has run for about 3 + 0.6 s at the pause. Had it gone on through the next two
    // seconds, it would be at 5.6.
    CHECK(stopped < 5);
    home.Do("tap btn_Play"), home.world->Play(1);
    CHECK(at()->Place() > stopped);
    home.Do("key Escape"), home.world->Play(2);
    CHECK(StackManager::Instance->GetPeekScreenName() == "MainScreen");
    CHECK(BgmusicChange::BgSource->IsPlaying());

    OurStory_Video::Open();
    // Long enough to pass the end, where btn_Replay turns up.
    home.world->Play(102);
    home.Do("see btn_Replay");
    home.Do("tap btn_Replay"), home.world->Play(1);
    // One second after the tap the place is near the beginning again, so the film was restarted
    // and not just continued.
    CHECK(at()->Place() < 2);
}

TEST_CASE("more films are offered once there are some, and only a grown-up gets there")
{
    AtTheGate parent;
    ShopController::pages["Youtube"] = "https://example.org/films";
    Prefs::Set("CurrentLaunchCountForInitalHelp", 3);
    StackManager::Instance->SpawnUIScreen("YoutubeWatchVideoScreen");
    parent.world->Play(1);
    parent.Do("tap YoutubeWatchVideoScreen/Panel/Watch"), parent.world->Play(1);
    // The tap alone must not open the page; that is asked of the device after Pass().
    CHECK(Device::Asked().find("films") == std::string::npos);
    parent.Pass(), parent.world->Play(1);
    CHECK(Device::Asked().find("open https://example.org/films") != std::string::npos);

    OurStory_Video::Open();
    parent.world->Play(2);
    parent.Do("tap 640 360"), parent.world->Play(0.6f), parent.Do("tap btn_Pause"), parent.world->Play(1);
    CHECK(parent.Sees("MoreFilms"));
    ShopController::pages["Youtube"] = "";
}

TEST_CASE("the language chosen last is spoken, whichever pack arrives last")
{
    ChildAtHome home;
    // French is due at 12 s. It is given up at about 11.5 s, when German is chosen, so the French
    // pack arrives while German, due about 4 s later, is still on its way.
    Delivery::courses["frenchsound"] = {12}, Delivery::courses["germansound"] = {4};
    auto choose = [&](const std::string& language) {
        StackManager::Instance->SpawnUIScreen("LanguageChangePopup"), home.world->Play(2);
        home.Do("tap " + language), home.world->Play(0.5f);
        home.Do("tap LanguageChangePopup/Panel/btnContinue"), home.world->Play(1);
    };
    DownloadingLanguage::Choose("FR");
    home.world->Play(10.5f);
    home.Do("tap DownloadingLanguage/Panel/Close"), home.world->Play(1);       // not waited for
    CHECK(LocaleManager::Code() == "EN");
    DownloadingLanguage::Choose("DE");
    home.world->Play(8);
    CHECK(LocaleManager::Code() == "DE");
    CHECK(AssetBundleManager::downloadedBundle->Name() == "germansound");
    CHECK(StackManager::Instance->GetPeekScreenName() == "MainScreen");
    Delivery::courses.clear();

    // Pretends that digits were chosen and the question was shown before. The change of language
    // has to undo both.
    Prefs::Set("isGameplayLocalized", "true"), Prefs::Set("NumberLocalizeHelpDisplayed", 1);
    choose("GU");                                           // asks for its own digits again
    home.world->Play(1);
    CHECK(LocaleManager::Code() == "GU");
    CHECK(StackManager::Instance->GetPeekScreenName() == "NLBInitialHelp");
    CHECK_FALSE(ConstantData::isGameplayLocalized());
}

TEST_CASE("remarks about a translation are sent with its language, and stay when they don't arrive")
{
    ChildAtHome parent("HI");
    ShopController::pages["Translations"] = "https://example.org/words";
    StackManager::Instance->SpawnUIScreen("LanguageChangePopup"), parent.world->Play(2);
    parent.Do("tap Feedbackbtn"), parent.world->Play(1.5f);
    parent.Do("tap Letter/Field"), parent.Do("type Better so."), parent.Do("device post never ends");
    // The sending hangs, and within these twelve seconds the game has to give up and say so.
    parent.Do("tap TranslationFeedback/Panel/Letter/Send"), parent.world->Play(12);
    CHECK(StackManager::Instance->GetPeekScreenName() == "NoInternetConnectionErrorPopup");
    parent.Do("tap NoInternetConnectionErrorPopup/Panel/OK"), parent.world->Play(1);
    // What was typed is still in the field, so the parent can send it again without writing it
    // anew.
    parent.Do("expect text TranslationFeedback/Panel/Letter/Field/View/Text = Better so.");
    parent.Do("device post works"), Device::Asked();
    parent.Do("tap TranslationFeedback/Panel/Letter/Send"), parent.world->Play(1);
    CHECK(Device::Asked().find("feedback=Better so. | appname=Tallymoons | language=HI") != std::string::npos);
    CHECK(parent.Sees("Thanks"));
    parent.world->Play(3);
    CHECK(StackManager::Instance->GetPeekScreenName() == "LanguageChangePopup");
    ShopController::pages["Translations"] = "", Device::answers = {};
}
