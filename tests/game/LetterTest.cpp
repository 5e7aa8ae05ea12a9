/*
 * Checks the parents' letter from three sides: how LetterFit chooses size, spacing and width for a
 * sheet, whether the page's sizes depend on the device's shape alone and not on earlier turns, and
 * how reading aloud waits for its download and holds back the music. Sizes() writes the page as
 * one string, so that two states can be compared at once.
 */
#include "BehindTheGate.h"
#include "game/frame/BgmusicChange.h"
#include "game/parents/LetterFit.h"

TEST_CASE("a letter gives way in its order: lines, margins, size")
{
    std::string words = "Dear parents,\n";
    for (int i = 0; i < 40; ++i) words += "seven words ";
    words += "<color=red>at last</color>";
    LetterRules rules;
    TextSetting face;
    face.wraps = true, face.align = TextAlign::UpperLeft;
    LetterFit letter(words, face, rules);
    CHECK(letter.At(30).ends_with("<color=#e8345c><size=31>at last</size></color>"));       // 31.5 is a little less in single precision

    LetterFit::Type type{14, 30, 1.1f};
    auto plain = letter.Fit({500, 300}, type), padded = letter.Fit({500, 300, 10, 40, 24}, type), roomy = letter.Fit({500, 900}, type);
    CHECK(plain.size < 30);
    CHECK(padded.width < 500);                                              // it runs on below for its margins
    // 300 less the margin of 24 is 276, so the padded letter may not be set smaller than on a
    // plain sheet of that height.
    CHECK(padded.size >= letter.Fit({500, 276}, type).size);
    CHECK(roomy.size == 30);
    CHECK(roomy.spacing > 1.1f);
    // The size stops at 14 even where the words can't fit.
    CHECK(letter.Fit({500, 30}, type).size == 14);
    // The fourth value asks for a size of its own, and goes past the largest of 30.
    CHECK(letter.Fit({500, 300}, {14, 30, 1.1f, 40}).size == 40);

    auto right = letter.FitFromRight({500, 300, 10, 40, 24}, type, 1);
    CHECK(right.width == 400);
    CHECK(right.height <= 340);
    // as much larger as all is shown smaller, and it fills its sheet
    CHECK(letter.FitFromRight({500, 900}, {14, 30, 1.1f, 20}, 0.8f).size > 25);
}

// Needs the letter's page on the canvas. Sizes are taken with their scale and rounded to a
// fiftieth, so that tiny differences in floating point hardly show.
static std::string Sizes(Parent& parent)
{
    std::string all;
    for (auto& thing : StackManager::Instance->CanvasUI().Find("Setting_ScreenNew/Home")->Tree()) {
        auto text = thing->Get<Text>();
        Vec3 size = thing->FullSize() * thing->ToWorld().Scale();
        all += thing->name + ' ' + std::to_string(Round(size.x * 50)) + ' ' + std::to_string(Round(size.y * 50))
            + (text ? ' ' + std::to_string(Round(text->Layout().size)) : "") + '\n';
    }
    (void)parent;
    return all;
}

TEST_CASE("however often the device is turned, the letter's page finds its sizes")
{
    Parent parent;
    auto turn = [&](const std::string& size) { parent.Do("resize " + size), parent.world->Play(1); };
    turn("1024x768");
    auto square = Sizes(parent);
    turn("2400x1080");
    auto wide = Sizes(parent);
    for (int i = 0; i < 5; ++i) {
        turn("1024x768");
        LocaleManager::Instance->ChangeLocale(i % 2 ? "DE" : "AR"), parent.world->Play(0.5f);
        // English must be back before the comparison, since other words are fitted to other sizes.
        LocaleManager::Instance->ChangeLocale("EN"), parent.world->Play(0.5f);
        CHECK(Sizes(parent) == square);
        turn("2400x1080");
        CHECK(Sizes(parent) == wide);
    }
    turn("1280x720");
}

TEST_CASE("the letter is read aloud, and the music waits")
{
    Parent parent;
    auto music = [&] { return BgmusicChange::BgSource->IsPlaying(); };
    auto reads = [&](const std::string& path) { return StackManager::Instance->CanvasUI().FindNamed("Sound_0")->Get<Text>(path)->text; };
    parent.Do("device download fails NetworkError");
    parent.Tap("Sound_0/Play");
    CHECK(StackManager::Instance->GetPeekScreenName() == "NoInternetConnectionErrorPopup");
    parent.Back();

    parent.Do("device download works"), parent.Do("device download takes 8");
    parent.Tap("Sound_0/Play");
    parent.Tap("Btn_Settings"), parent.Back();                              // who goes away no longer waits
    CHECK(!parent.Sees("Sound_0/DownloadProgress"));
    parent.Tap("Sound_0/Play");
    CHECK(parent.Sees("Sound_0/DownloadProgress"));
    // The download takes 8 seconds, yet reading starts within 4.5 of this press, so what was
    // loaded since the first press still counts.
    parent.world->Play(4.5f);
    CHECK(parent.Sees("Sound_0/PlayMode"));                                 // without another press
    CHECK(!music());
    CHECK(reads("PlayMode/CurrentTimeTxt") == "00:01");

    parent.Tap("Btn_Home"), parent.world->Play(2);                          // anything else
    CHECK(music());
    parent.Tap("Sound_0/Play"), parent.world->Play(1);
    CHECK(!music());
    parent.Tap("Btn_Settings"), parent.world->Play(1);
    CHECK(music());

    parent.Back();
    // A minute outlasts the reading, which then ends by itself and gives the music back.
    parent.Tap("Sound_0/Play"), parent.world->Play(60);
    CHECK(!parent.Sees("Sound_0/PlayMode"));
    CHECK(music());
}
