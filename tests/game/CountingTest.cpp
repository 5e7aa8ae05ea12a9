#include "ChildAtHome.h"
#include "game/frame/BgmusicChange.h"
#include "game/gameplay/GameRow.h"
#include "game/gameplay/LetterSelection.h"
#include "game/gameplay/LionScriptGamePlay.h"
#include "game/modes/number_games/CountLearningMode.h"
#include "game/savedata/UserDataManager.h"
#include "kit/draw/camera.h"

namespace {

struct Counting : ChildAtHome {
    using ChildAtHome::ChildAtHome;

    void Choose(int number)
    {
        REQUIRE(WaitsFor("LetterSelection"));
        world->Play(4);
        Do("tap btn" + std::to_string(number));
        REQUIRE(WaitsFor("CountLearning"));
        world->Play(6 + 0.1f * number);
    }
    std::vector<Ref<CountedPlate>> Plates() { return Scene().FindNamed("CountLearning")->FindAll<CountedPlate>(); }
    void Touch(CountedPlate& plate, int finger = 1)
    {
        Vec3 pixel = Camera::ToScreen(plate.object->WorldPosition());
        auto with = std::to_string(finger);
        Do("press " + with + ' ' + std::to_string(int(pixel.x)) + ' ' + std::to_string(int(Screen::height - pixel.y)));
        Do("release " + with);
    }
    void CountAll(float pause = 0.3f)
    {
        for (auto& plate : Plates()) Touch(*plate), world->Play(pause);
    }
};

}

TEST_CASE("a new child is shown the 1, in whichever digits")
{
    Counting child("HI");
    child.Do("tap box2");
    REQUIRE(child.WaitsFor("LetterSelection/Hand"));
    for (auto digits : {"DigitTypes/Own", "DigitTypes/English"}) {
        child.world->Play(2);
        child.Do(std::string("tap ") + digits);
        child.world->Play(2);
        CHECK(child.Sees("LetterSelection/Hand"));
    }
}

TEST_CASE("a thumb that lies on the rim keeps Pombo from no cheering")
{
    Counting child;
    UserDataManager::SetPrefsValue("clickhelp", "1");
    child.Do("tap box2");
    child.Choose(3);
    child.Do("press 7 20 400"), child.world->Play(2);
    CHECK_FALSE(LionScriptGamePlay::Instance->userIntract);
    child.Touch(*child.Plates().front()), child.world->Play(0.1f);
    CHECK(LionScriptGamePlay::Instance->userIntract);       // just now the child is busy
    child.world->Play(2);
    CHECK_FALSE(LionScriptGamePlay::Instance->userIntract);
}

TEST_CASE("all numbers of a game can be chosen, and who can't choose is asked again")
{
    struct Choice { const char *tile, *screen, *question; std::string button; int numbers; };
    for (auto& [tile, screen, question, button, numbers] : {
             Choice{"box2", "LetterSelection", "select Number", "btn", 20},
                 {"box1", "LetterSelection", "choose the number You want to trace", "btn", 50},
             {"LetterColoringMode", "SelectColoringLetter", "select_letter", "", 30}}) {
        CAPTURE(tile);
        ChildAtHome child;
        GameRow::With(&GameRow::tile, tile)->Open();
        REQUIRE(child.WaitsFor(screen));
        child.world->Play(4);
        auto offers = [&](int number) { return bool(Scene().FindNamed(screen)->FindNamed(button + std::to_string(number), Among::All)); };
        CHECK(offers(numbers));
        CHECK(!offers(numbers + 1));
        Sounds::heard.clear();
        child.world->Play(13);
        CHECK(std::ranges::count(Sounds::heard, question, &Sounds::Heard::clip) == 1);
    }
}

TEST_CASE("a new child counts one apple, and then two of something")
{
    Counting child;
    child.Do("tap box2");
    child.Choose(1);
    CHECK(child.Sees("Hand"));
    child.CountAll();
    CHECK(UserDataManager::GetPrefsValueInt("clickhelp", 0) == 1);
    REQUIRE(child.WaitsFor("NextButton"));
    child.world->Play(1);
    child.Do("tap NextButton");
    child.world->Play(3);
    CHECK_FALSE(child.Sees("MianBoard/ribbon"));            // on high screens it would peek in
    child.world->Play(11);
    CHECK(child.Sees("MianBoard/ribbon"));
    CHECK(child.Plates().size() == 2);
    CHECK_FALSE(child.Sees("Hand"));
}

TEST_CASE("twenty are counted by a child that drums with two fingers; then it chooses anew, and one press leads home")
{
    for (std::string language : {"EN", "AR", "HI"}) {
        CAPTURE(language);
        Counting child(language);
        UserDataManager::SetPrefsValue("clickhelp", "1");
        child.Do("tap box2");
        child.Choose(20);
        auto plates = child.Plates();
        REQUIRE(plates.size() == 20);
        for (size_t i = 0; i + 1 < plates.size(); i += 2) {
            child.Touch(*plates[i], 1);
            child.Touch(*plates[i + 1], 2);                 // too soon after the first
            child.world->Play(0.2f);
        }
        CHECK(std::count_if(plates.begin(), plates.end(), [](auto& plate) { return plate->isCounted; }) == 10);
        child.CountAll(0.2f);
        CHECK(std::count_if(plates.begin(), plates.end(), [](auto& plate) { return plate->isCounted; }) == 20);

        REQUIRE(child.WaitsFor("gift_box_anim_rect"));
        child.world->Play(1.5f);
        child.Do("tap gift_box_anim_rect");
        REQUIRE(child.WaitsFor("NextButton"));
        child.world->Play(1);
        child.Do("tap NextButton");
        REQUIRE(child.WaitsFor("LetterSelection"));
        CHECK(UserDataManager::GetToyArrayData().size() == 1);
        child.world->Play(4);
        CHECK(Scene().FindAll<LetterSelection>().size() == 1);
        CHECK_FALSE(child.Sees("CountLearning"));
        child.Do("key Escape");
        child.world->Play(6);
        CHECK(StackManager::Instance->GetPeekScreenName() == "MainScreen");
    }
}

TEST_CASE("counting can be left at any moment, and leads back to the numbers")
{
    Counting child;
    UserDataManager::SetPrefsValue("clickhelp", "1");
    child.Do("tap box2");
    for (float moment : {0.1f, 1.0f, 2.5f, 4.0f, 6.0f, 9.0f, 12.0f}) {
        CAPTURE(moment);
        child.Choose(3);
        CHECK(BgmusicChange::BgSource->clip.name == "play_one");            // the home is not meant to be heard behind the numbers
        child.CountAll(0.3f);
        child.world->Play(moment);
        StackManager::Instance->LeaveGame();
        CHECK(child.WaitsFor("LetterSelection"));
        CHECK_FALSE(child.Sees("GameplayClose"));
    }
}
