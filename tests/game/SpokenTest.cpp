/*
 * Checks that the spoken lines are there in the packs and that numbers and the things counted are
 * joined rightly on the board and in the voice. A Speaker sets up a game in one language with that
 * language's pack open, and Ears write down the clips which the voice announces. The open pack is
 * a static of AssetBundleManager, so one language is tried at a time and the pack is closed after
 * it. The last tests go to the packs directly and also check which missing lines are reported as
 * errors.
 */
#include "../kit/Actor.h"
#include "../kit/OwnData.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/CountObjects.h"
#include "game/localisation/LocaleManager.h"
#include <set>

/// A game that speaks a language.
struct Speaker {
    // Members are built in this order and destroyed in the reverse, so the play begins and ends
    // within its own data; the voice needs the play's scene and comes after it.
    OwnData data;
    Play play;
    gamePlaySound& voice = play.scene.AddChild("Voice").Add<gamePlaySound>();

    Speaker(const std::string& code)
    {
        voice.object->Add<SoundSource>();
        play.scene.AddChild("Languages").Add<LocaleManager>().ChangeLocale(code);
        AssetBundleManager::downloadedBundle = Pack::Open(ASSETS "/../packs/" + LocaleManager::GetAssetBundleNameFromCountryCode(code) + ".pack");
    }
    ~Speaker() { AssetBundleManager::downloadedBundle = {}; }
    // Opens a game just to read the list of codes and closes it before returning, so it doesn't
    // overlap with the Speakers made from that list.
    static std::vector<std::string> Languages()
    {
        OwnData data;
        Play play;
        std::vector<std::string> codes;
        for (auto& language : play.scene.AddChild("Languages").Add<LocaleManager>().locales) codes.push_back(language.languageLocale);
        return codes;
    }
};

static std::string Written(int number)
{
    // The number may stand before, after or between the words: 5 in English has nothing before it
    // and "elephants" after it, while 12 in Korean stands between 코끼리 and 마리.
    auto [before, after] = CountObjects::Label(number);
    return before + std::to_string(number) + after;
}

TEST_CASE("numbers, praise, and the things that are counted are spoken in all languages")
{
    auto languages = Speaker::Languages();
    CHECK(languages.size() == 49);
    for (auto& code : languages) {
        CAPTURE(code);
        Speaker speaker(code);
        auto says = [](const std::string& line) {
            INFO(line);
            auto clip = AssetBundleManager::LoadAudioFromAssetBundle(line);
            REQUIRE(clip);
            // A clip that exists but is nearly empty would pass the check above; this one catches
            // it.
            CHECK(clip.seconds > 0.3f);
        };
        for (auto line : {"Zero", "One", "Two", "Three", "Four", "Five", "Six", "Seven", "Eight", "Nine", "Ten", "Eleven", "Twelve", "Thirteen", "Fourteen",
                          "Fifteen", "Sixteen", "Seventeen", "Eighteen", "Nineteen", "Twenty", "Touch Number", "Great", "Nice", "Superb", "Perfect", "Amazing",
                          "Fantastic!", "Outstanding!", "Good Job", "I believe in you", "You Can Do It", "congratulation_you_got_a_certificate",
                          "Fill In The Blank", "Wow", "zuli_1", "zuli_2", "draavo_1", "draavo_2", "mipsy_1", "mipsy_2", "pombo_1", "pombo_2", "bye", "bye_dravo", "bye_mipsy",
                          "my_collection", "pleaseeeee", "peekaboo", "Intro/Jump jump jump", "Intro/Release this balloon on the count of three", "LionIntrodSound"})
            says(line);
        // Up to twenty the lines are named by words, from 21 to 50 by figures, such as "21".
        for (int number = 21; number <= 50; ++number) says(std::to_string(number));

        std::set<std::string> named, spoken;
        // Pick goes on from wherever earlier picks have left the round. 34 is twice the 17 things
        // of English, so a whole round is met from any starting point, and the sets swallow what
        // comes twice.
        for (int kind = 0; kind < 34; ++kind) {                                 // all of them, wherever the round stands
            CountObjects::Pick(2);
            if (auto word = CountObjects::Sound(2)) spoken.insert(word.name);
            // A label that is the bare "2" means that this thing has no written name in the
            // language, so it isn't counted.
            if (auto label = Written(2); label != "2") named.insert(label);
        }
        CHECK(spoken.size() == (code == "EN" ? 17u : 7u));
        CHECK(named.size() == (code == "EN" ? 17u : 7u));
    }
}

// Writes down the names of the clips in the order they are announced, with a comma between them.
// "Five, Elephants" is therefore two clips, and "1 APPLES" a single one that holds number and
// thing together. The string is looked up when a clip is heard, so it is in time to set it after
// the component was added.
struct Ears : Component {
    std::string* said = nullptr;
    void WhenEnabled() override { Listen(gamePlaySound::Says, [this](Clip clip) { *said += (said->empty() ? "" : ", ") + clip.name; }); }
};

TEST_CASE("number and thing agree, on the board and in the voice")
{
    struct Case { const char* code; int number; std::string board, heard; };
    // Russian shows why the number decides the thing's form: 2 слона but 5 слонов, each with a
    // recording of its own. Other languages here have number and thing in one recording, or put
    // the thing first.
    std::vector<Case> cases = {
        {"EN", 5, "5elephants", "Five, Elephants"}, {"RU", 2, "2слона", "Two, ELEPHANTS after 2"},
        {"RU", 5, "5слонов", "Five, ELEPHANTS after 5"}, {"DE", 1, "1Apfel", "1 APPLES"}, {"PL", 12, "12słoni", "Twelve_pl, ELEPHANTS after 12_pl"},
        {"AR", 2, "2فيلان", "Two_ar, ELEPHANTS after 2_ar"}, {"AR", 5, "5تفاحات", "5 APPLES_ar"}, {"BN", 5, "5টি হাতি", "5 ELEPHANTS_bn"},
        {"KO", 12, "코끼리12마리", "12 ELEPHANTS_ko"}, {"SW", 2, "tembo2", "2 ELEPHANTS_sw"}};
    for (auto& [code, number, board, heard] : cases) {
        CAPTURE(code);
        CAPTURE(number);
        Speaker speaker(code);
        std::string said;
        speaker.play.lion.Add<Ears>().said = &said;
        // Picks at least once, as kind is 0, and then until the wanted thing is on the board. If
        // 34 picks don't bring it, the check below fails and names what was there instead.
        for (int kind = 0; kind < 34 && (!kind || Written(number) != board); ++kind) CountObjects::Pick(number);
        CHECK(Written(number) == board);
        CountObjects::SayCounted(number);
        speaker.play.world.Play(2);
        CHECK(said == heard);
    }
}

TEST_CASE("who taps on quickly hears the new number and its thing, and nothing of the old ones")
{
    Speaker speaker("EN");
    std::string said;
    speaker.play.lion.Add<Ears>().said = &said;
    auto word = [](const std::string& line) { return AssetBundleManager::LoadAudioFromAssetBundle(line); };
    speaker.voice.numSound(3, 1);
    speaker.voice.soundCountObject(word("Great"));
    // Half a second is too short for the three to be announced, so it and its "Great" are still
    // waiting when the four comes and must be dropped.
    speaker.play.world.Play(0.5f);
    speaker.voice.soundNumAndObject(4, word("Nice"));
    speaker.play.world.Play(3);
    CHECK(said == "Four, Nice");
}

TEST_CASE("every language has a pack; a line that it lacks is missed in English alone")
{
    OwnData data;
    Play play;
    auto& languages = play.scene.AddChild("Languages").Add<LocaleManager>();
    for (auto& language : languages.locales) {
        CAPTURE(language.languageLocale);
        languages.ChangeLocale(language.languageLocale);
        AssetBundleManager::downloadedBundle =
            Pack::Open(ASSETS "/../packs/" + LocaleManager::GetAssetBundleNameFromCountryCode(language.languageLocale) + ".pack");
        REQUIRE(AssetBundleManager::downloadedBundle);
        CHECK(!AssetBundleManager::LoadAudioFromAssetBundle("Nobody says this"));
        // English reports the missing line together with the pack; the other languages just return
        // nothing.
        CHECK(Errors() == (language.languageLocale == "EN" ? "there is no 'Nobody says this' in englishsoundold" : ""));
    }
    AssetBundleManager::downloadedBundle = {};
}

TEST_CASE("a game that comes in a pack finds its own sounds and lines there")
{
    OwnData data;
    Play play;
    auto& packs = play.scene.AddChild("Packs").Add<AssetBundleManager>();
    // Here the packs are kept by the name of the game, beside the one pack of the language.
    for (std::string name : {"trainmode", "mode_lettercoloring"})
        packs.dictDownloadedBundles[name] = Pack::Open(ASSETS "/../packs/" + name + ".pack");
    CHECK(AssetBundleManager::LoadModeSpecificAudio("Train_Whistle2", "trainmode").seconds == doctest::Approx(1.7f));
    CHECK(AssetBundleManager::LoadModeSpecificAudio("Train_Gameplay_Sound", "trainmode").recording->isMusic);
    CHECK(!AssetBundleManager::LoadModeSpecificAudio("select_letter", "mode_lettercoloring").recording->loudness.empty());
    // A line missing from a pack that is here passes without an error; asking for a game whose
    // pack isn't here, as below, is reported.
    CHECK(!AssetBundleManager::LoadModeSpecificAudio("Nobody says this", "trainmode"));
    CHECK(Errors() == "");
    CHECK(!AssetBundleManager::LoadModeSpecificAudio("Train_Whistle2", "runmode"));
    CHECK(Errors() == "AssetBundle not found for mode: runmode");
}
