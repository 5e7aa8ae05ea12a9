#include "../kit/Actor.h"
#include "../kit/OwnData.h"
#include "game/content/AssetBundleManager.h"
#include "game/gameplay/CountObjects.h"
#include "game/localisation/LocaleManager.h"
#include <set>

TEST_CASE("numbers, praise, and the things that are counted are spoken in each language that has a voice")
{
    for (std::string code : {"EN", "HI", "AR", "ES"}) {
        CAPTURE(code);
        OwnData data;
        Play play;
        play.scene.AddChild("Languages").Add<LocaleManager>().ChangeLocale(code);
        AssetBundleManager::downloadedBundle = Pack::Open(ASSETS "/../packs/" + LocaleManager::GetAssetBundleNameFromCountryCode(code) + ".pack");
        auto says = [](const std::string& line) {
            INFO(line);
            auto clip = AssetBundleManager::LoadAudioFromAssetBundle(line);
            REQUIRE(clip);
            CHECK(clip.seconds > 0.3f);
        };
        for (auto line : {"Zero", "One", "Two", "Three", "Four", "Five", "Six", "Seven", "Eight", "Nine", "Ten", "Eleven", "Twelve", "Thirteen", "Fourteen",
                          "Fifteen", "Sixteen", "Seventeen", "Eighteen", "Nineteen", "Twenty", "Touch Number", "Great", "Nice", "Superb", "Perfect", "Amazing",
                          "Fantastic!", "Outstanding!", "Good Job", "I believe in you", "You Can Do It", "congratulation_you_got_a_certificate",
                          "Fill In The Blank", "Wow", "zuli_1", "zuli_2", "draavo_1", "draavo_2", "mipsy_1", "mipsy_2", "pombo_1", "pombo_2", "bye", "bye_dravo", "bye_mipsy",
                          "my_collection", "pleaseeeee", "peekaboo", "Intro/Jump jump jump", "Intro/Release this balloon on the count of three", "LionIntrodSound"})
            says(line);
        for (int number = 21; number <= 50; ++number) says(std::to_string(number));

        std::set<std::string> named, spoken;
        for (int kind = 0; kind < 34; ++kind) {                                 // all of them, wherever the round stands
            CountObjects::Pick(2);
            if (auto word = CountObjects::Sound(2)) spoken.insert(word.name);
            if (CountObjects::Label(2).empty()) continue;
            named.insert(CountObjects::Label(2));
            INFO(CountObjects::Label(2));
            CHECK(CountObjects::Sound(2));
        }
        CHECK(spoken.size() == (code == "EN" ? 17u : 7u));
        CHECK(named.size() == (code == "EN" ? 17u : code == "AR" ? 0u : 7u));
        AssetBundleManager::downloadedBundle = {};
    }
}

TEST_CASE("every language has a pack; a line that it lacks is missed in English alone")
{
    OwnData data;
    Play play;
    auto& languages = play.scene.AddChild("Languages").Add<LocaleManager>();
    for (auto& language : languages.locales) {
        CAPTURE(language.languageLocale);
        languages.ChangeLocale(language.languageLocale);
        AssetBundleManager::downloadedBundle = Pack::Open(ASSETS "/../packs/" + LocaleManager::GetAssetBundleNameFromCountryCode(language.languageLocale) + ".pack");
        REQUIRE(AssetBundleManager::downloadedBundle);
        CHECK(!AssetBundleManager::LoadAudioFromAssetBundle("Nobody says this"));
        CHECK(Errors() == (language.languageLocale == "EN" ? "there is no 'Nobody says this' in englishsoundold" : ""));
    }
    AssetBundleManager::downloadedBundle = {};
}

TEST_CASE("a game that comes in a pack finds its own sounds and lines there")
{
    OwnData data;
    Play play;
    auto& packs = play.scene.AddChild("Packs").Add<AssetBundleManager>();
    for (std::string name : {"trainmode", "mode_lettercoloring"}) packs.dictDownloadedBundles[name] = Pack::Open(ASSETS "/../packs/" + name + ".pack");
    CHECK(AssetBundleManager::LoadModeSpecificAudio("Train_Whistle2", "trainmode").seconds == doctest::Approx(1.7f));
    CHECK(AssetBundleManager::LoadModeSpecificAudio("Train_Gameplay_Sound", "trainmode").recording->isMusic);
    CHECK(!AssetBundleManager::LoadModeSpecificAudio("select_letter", "mode_lettercoloring").recording->loudness.empty());
    CHECK(!AssetBundleManager::LoadModeSpecificAudio("Nobody says this", "trainmode"));
    CHECK(Errors() == "");
    CHECK(!AssetBundleManager::LoadModeSpecificAudio("Train_Whistle2", "runmode"));
    CHECK(Errors() == "AssetBundle not found for mode: runmode");
}
