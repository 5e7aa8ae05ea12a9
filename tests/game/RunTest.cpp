#include "ChildAtHome.h"
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/CarModeManager.h"
#include "game/gameplay/GameRow.h"
#include "game/modes/runner/GameManager.h"
#include "game/modes/runner/PomboCollider.h"
#include "game/modes/runner/Runner.h"

namespace {

struct RunningChild : ChildAtHome {
    explicit RunningChild(const std::string& language = "EN", bool hasRunBefore = false) : ChildAtHome(language)
    {
        Prefs::Set("RunModeHelp", int(hasRunBefore));
        Open();
    }
    void Open()
    {
        auto& tile = *GameRow::With(&GameRow::tile, "RunMode");
        tile.Open();                                        // the first time it only brings the pack
        world->Play(6);
        if (Scene().name != "Runner") tile.Open(), world->Play(6);
        REQUIRE(Scene().name == "Runner");
    }
    Object& Pombo() { return *Scene().FindNamed("CharacterParent"); }
    float Ground() { return -3.576f; }
    bool Waits() { return Sees("NextButton"); }
    /// Off he goes: he has come, and his number was shown.
    void Begin(const std::string& choice = "ThemeSelectionScreen/Panel/Ok")
    {
        Do("tap " + choice);
        world->Play(10.5f);
        REQUIRE(Sees("CloseGameplay"));
    }
    Object& Copied(const char* thing)
    {
        Object& item = Copy(*Scene().Find(std::string("Items/") + thing), Scene());
        item.name = thing;
        return item;
    }
    void Meet(const char* thing) { static_cast<HandlesContact&>(*Pombo().Get<PomboCollider>()).OnMeet(Copied(thing)); }
    void Home()
    {
        Do("key Escape"), world->Play(0.5f), Do("key Escape"), world->Play(6);
        CHECK(Scene().name == "Main");
        CHECK(Clock::speed == 1);
    }
};

}

TEST_CASE("the back key pressed twice leads home from the choice of a landscape, and while he comes")
{
    for (float after : {0.0f, 0.3f, 4.0f}) {
        CAPTURE(after);
        RunningChild child;
        if (after > 0) child.Do("tap ThemeSelectionScreen/Panel/Ok"), child.world->Play(after);
        child.Home();
    }
}

TEST_CASE("three runs bring 1, 2 and 3, and the only tap that is needed is the one that the hand asks for")
{
    for (std::string language : {"EN", "AR", "HI"}) {
        CAPTURE(language);
        RunningChild child(language);
        child.Begin();
        REQUIRE(child.WaitsFor("Hand/hand_click", 12));
        child.world->Play(5);
        CHECK(child.Sees("Hand/hand_click"));               // he waits with him
        child.Do("tap 640 360");
        child.world->Play(0.3f);
        CHECK(child.Pombo().position.y > child.Ground() + 1);
        CHECK(!child.Sees("Hand/hand_click"));
        for (int number = 1; number <= 3; ++number) {
            CAPTURE(number);
            CHECK(CarModeManager::Instance().currentLetter() == number);
            REQUIRE(child.WaitsFor("NextButton", 200));
            CHECK(Scene().FindFirst<TokenBar>(Among::All)->Caught() >= 10);
            CHECK(child.Pombo().position.y == doctest::Approx(child.Ground()).epsilon(0.01));
            child.world->Play(2);
            child.Do("tap NextButton");
            child.world->Play(11);
            CHECK(!child.Waits());
        }
        child.Home();
        if (language != "EN") continue;
        child.Open(), child.Begin();
        CHECK(!child.WaitsFor("Hand/hand_click", 12));      // he knows
        child.Home();
    }
}

TEST_CASE("while the child chooses a landscape nobody is heard to run")
{
    RunningChild child;
    Sounds::heard.clear();
    child.world->Play(5);
    CHECK(Sounds::heard.empty());
}

TEST_CASE("who leaves a run finds the home, and the same number when he comes back")
{
    RunningChild child;
    for (int visit = 0; visit < 5; ++visit) {
        CAPTURE(visit);
        child.Begin("ThemeSelectionScreen/Panel/" + std::to_string(visit % 2));
        child.world->Play(float(visit) * 2.3f);
        CHECK(CarModeManager::Instance().currentLetter() == 1);
        if (visit % 2) child.Do("drag Close_Right to 200 70 in 0.4"), child.world->Play(6);
        else child.Home();
        CHECK(Scene().name == "Main");
        CHECK(StackManager::Instance->GetPeekScreenName() == "MainScreen");
        child.Open();
    }
    CHECK(Prefs::GetInt("RunModeLastTheme") == 0);
}

TEST_CASE("a tap makes him jump, and not a second time before he is down")
{
    RunningChild child("EN", true);
    child.Begin();
    child.Do("tap 640 360"), child.world->Play(0.25f);
    float top = child.Pombo().position.y;
    CHECK(top > child.Ground() + 1.8f);
    child.Do("tap 640 360"), child.world->Play(0.1f);
    CHECK(child.Pombo().position.y < top);
    child.world->Play(1);
    CHECK(child.Pombo().position.y == doctest::Approx(child.Ground()).epsilon(0.01));
}

TEST_CASE("whatever power he has ends at the finish, and he dances on the ground")
{
    RunningChild child("EN", true);
    child.Begin();
    auto& pombo = *child.Pombo().Get<PomboCollider>();
    for (auto power : {"Special_magnet", "Special_speed", "Special_jetpack"}) child.Meet(power);
    child.world->Play(2);
    CHECK(child.Pombo().position.y == doctest::Approx(6));
    CHECK(GameManager::Instance->factor == 2);
    CHECK(child.Sees("Look/Magnet"));
    Vec3 pulled = Scene().FindFirst<MagnetEffect>()->object->WorldPosition(), seen = child.Pombo().Find("Look/Magnet/Picture")->WorldPosition();
    CHECK((pulled - seen).Length() < 1);                    // to the magnet, not over his face

    SUBCASE("a swipe takes him down and up again, a tap does not")
    {
        child.Do("tap 640 360"), child.world->Play(0.5f);
        CHECK(child.Pombo().position.y == doctest::Approx(6));
        child.Do("drag 640 300 to 640 420 in 0.2"), child.world->Play(0.5f);
        CHECK(child.Pombo().position.y == doctest::Approx(1));
        child.Do("drag 640 420 to 640 300 in 0.2"), child.world->Play(0.5f);
        CHECK(child.Pombo().position.y == doctest::Approx(6));
    }
    SUBCASE("at the finish")
    {
        Object& finish = *Scene().Find("Course/Once/Final");
        finish.Show();
        static_cast<HandlesContact&>(pombo).OnMeet(*finish.Find("GameEnd"));
        child.world->Play(4);
        CHECK(child.Waits());
        CHECK(GameManager::Instance->factor == 1);
        CHECK(!child.Sees("Look/Magnet"));
        CHECK(child.Pombo().position.y == doctest::Approx(child.Ground()).epsilon(0.01));
    }
}

TEST_CASE("the first twenty ways bring 1 to 20, later ones all of them in another order, and the voice says what is shown")
{
    ChildAtHome child;
    auto& shared = CarModeManager::Instance();
    shared.ChangeBool();
    std::vector<int> first, second;
    for (auto* pass : {&first, &second})
        for (int i = 0; i < 20; ++i) {
            pass->push_back(shared.currentLetter());
            CHECK(shared.NumberAudio() == gamePlaySound::NumberWord(shared.currentLetter()));
            shared.CalculateData();
        }
    CHECK(std::is_sorted(first.begin(), first.end()));
    CHECK(first != second);
    std::sort(second.begin(), second.end());
    CHECK(first == second);
}

TEST_CASE("speed and magnet last ten seconds, and the jetpack fifteen")
{
    RunningChild child("EN", true);
    child.Begin();
    struct Power { const char* name; float seconds; std::function<bool()> works; };
    for (auto& [name, seconds, works] : {Power{"Special_jetpack", 15, [&] { return child.Sees("Look/Jetpack"); }},
                                         {"Special_speed", 10, [] { return GameManager::Instance->factor == 2; }},
                                         {"Special_magnet", 10, [&] { return child.Sees("Look/Magnet"); }}}) {
        CAPTURE(name);
        child.Meet(name), child.world->Play(seconds - 1.5f);
        CHECK(works());
        for (int wait = 0; wait < 60 && works(); ++wait) child.world->Play(1);              // he may have met another one
        CHECK(!works());
    }
}

TEST_CASE("the tenth token brings the finish, and what the magnet pulls counts, too")
{
    RunningChild child("EN", true);
    child.Begin();
    auto bar = Scene().FindFirst<TokenBar>();
    child.Meet("Special_magnet");
    static_cast<HandlesContact&>(*Scene().FindFirst<MagnetEffect>()).OnMeet(child.Copied("PickUp"));
    child.world->Play(0.6f);
    CHECK(bar->Caught() >= 1);
    child.world->Play(12);

    int arrived = 0, before = 0;                            // the one that has just come
    auto counting = bar->Filled.Subscribe([&](int tokens) { arrived = tokens; });
    auto ending = GameManager::winConditionReached.Subscribe([&] { if (!before) before = arrived; });
    for (int token = 0; token < 12 && !before; ++token) child.Meet("PickUp"), child.world->Play(1.5f);
    CHECK(before == 9);
    child.world->Play(1);
    CHECK(bar->object->Get<Image>("Bar/Fill")->amount >= 1);
}
