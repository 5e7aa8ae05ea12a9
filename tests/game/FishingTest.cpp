/*
 * Plays the fishing game as a child does and checks its timing, its counting, the mixture of fish
 * and the shape of the water. Angler opens the game, turns the place of a fish into a tap and lets
 * time pass until a wanted fish can be reached. When that happens is not known beforehand, so the
 * waiting has a limit instead of a fixed moment. Some cases reach past the fingers and call the
 * game's methods directly, to set up what would seldom come by itself.
 */
#include "ChildAtHome.h"
#include "NumberWords.h"
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/GameRow.h"
#include "game/modes/fishing/FishingMode_GamePlay.h"
#include "game/modes/fishing/SeaEffects.h"
#include "game/savedata/UserDataManager.h"
#include "kit/draw/camera.h"
#include <set>

namespace {

struct Angler : ChildAtHome {
    // Leaves the game open and running for looksOn seconds, so that fish are in the picture. A
    // case that measures from the beginning passes 0.
    explicit Angler(const std::string& language = "EN", float looksOn = 8) : ChildAtHome(language)
    {
        StackManager::Instance->Run(OpenGame("FishingMode_GamePlay"));
        REQUIRE(WaitsFor("FishingMode_GamePlay"));
        world->Play(looksOn);
    }
    // Looked up at each call, because leaving and opening make another game. It is empty while
    // none is open.
    Ref<FishingMode_GamePlay> Game() { return Scene().FindFirst<FishingMode_GamePlay>(); }
    using Which = std::function<bool(FishModeController&)>;
    /// Touches the first one of the kind that a finger can reach.
    bool Touch(Which which)
    {
        for (auto& fish : Game()->objContent->FishPanel->FindAll<FishModeController>()) {
            // Screen places count upwards from the lower edge, while taps count down from the
            // upper one. That is why the height is subtracted below: on a screen 720 high, 500
            // becomes 220.
            Vec3 at = Camera::ToScreen(fish->object->WorldPosition());
            if (at.x < 20 || at.x > float(Screen::width) - 20 || !which(*fish)) continue;
            // The topmost thing under the finger has to be this very fish, otherwise the tap would
            // catch whatever swims in front of it.
            auto under = Pointers::Under(at);
            if (under.empty() || under.front() != fish->object) continue;
            Do("tap " + std::to_string(int(at.x)) + ' ' + std::to_string(Screen::height - int(at.y)));
            return true;
        }
        return false;
    }
    // Tries at once and then after every half second of game time. With the default of 90 that
    // makes up to 180 pauses before the case fails, so a fish that doesn't come can't hang it.
    void Catch(Which which, float patience = 90)
    {
        for (; !Touch(which); patience -= 0.5f) {
            REQUIRE(patience > 0);
            world->Play(0.5f);
        }
    }
    void CatchRight()
    {
        // The number is read again for each fish, so the search follows when the game moves on.
        // Special creatures are left out even if their number would fit.
        Catch([this](auto& fish) { return fish.fishType == FishModeController::Normal && fish.txtVal == Game()->RightAnswer; });
        // Waits until the catch is over and the next fish can be taken.
        world->Play(5.1f);
    }
    /// Its number can be read.
    bool SeesRight()
    {
        return std::ranges::any_of(Game()->objContent->FishPanel->FindAll<FishModeController>(), [this](auto& fish) {
            if (fish->txtVal != Game()->RightAnswer || fish->isCatched) return false;
            auto badge = fish->object->Find("Badge");
            // Takes two opposite corners of the badge to the screen, so its scale and place in the
            // sea are included. The edges at the left and right alone decide.
            Vec3 half = badge->size * 0.5f, left = Camera::ToScreen(badge->ToWorld() * (half * -1)),
                right = Camera::ToScreen(badge->ToWorld() * half);
            return left.x >= 0 && right.x <= float(Screen::width);
        });
    }
    size_t FullShells()
    {
        return size_t(std::ranges::count_if(Game()->object->Find("Hud/Board/Shells")->Children(), [](auto& shell) {
            return shell->Find("Full")->alpha > 0.5f;
        }));
    }
};

}

TEST_CASE("a child catches the first fish seven seconds after the tile")
{
    Angler child;
    StackManager::Instance->LeaveGame();
    child.world->Play(8);
    child.Do("tap box7");
    double tapped = Clock::Now();
    // Also used in the loop below, which asks first whether a game is open at all, since
    // RightAnswer can't be read before. It stops after 20 s, and then the check fails.
    auto isRight = [&](auto& fish) { return fish.txtVal == child.Game()->RightAnswer; };
    while (Clock::Now() < tapped + 20 && (!child.Game() || !child.Touch(isRight))) child.world->Play(0.05f);
    CHECK(Clock::Now() - tapped < 7.2);
}

TEST_CASE("five fish are a number, and after the second number all that swims can be caught")
{
    Angler child;
    CHECK(child.Game()->RightAnswer == 1);
    child.Catch([](auto& fish) { return fish.txtVal > 1; });
    child.world->Play(1.3f);
    // The fish caught before had a number above 1 while 1 was asked for, so it must not fill a
    // shell.
    CHECK(child.FullShells() == 0);
    Sounds::heard.clear();
    for (int number : {1, 2}) {
        CHECK(child.Game()->RightAnswer == number);
        for (size_t caught = 1; caught <= 5; ++caught) {
            child.CatchRight();
            CHECK(child.FullShells() == caught);
            // One fish stands in the aquarium for the number, however many have been caught for
            // it.
            CHECK(child.Game()->object->Find("Deck/Boat/BB_Aquarium/Fish")->Children().size() == 1);
        }
        if (number == 1) child.world->Play(6);
    }
    // Two numbers with five fish each are ten catches; praise comes at the third, sixth and ninth.
    CHECK(std::ranges::count_if(Sounds::heard, IsPraise, &Sounds::Heard::clip) == 3);           // every third
    CHECK(child.Game()->isFunLevel);
    CHECK(UserDataManager::GetPrefsValueInt("FishModeQuestionCompleteCount", 0) == 10);
    for (int caught = 0; caught < 4; ++caught) {
        child.Catch([](auto&) { return true; });
        child.world->Play(6);
        if (caught == 3) child.Touch([](auto&) { return true; });               // too late: the bar is full
    }
    child.world->Play(8);
    CHECK(!child.Game()->isFunLevel);
    CHECK(child.Game()->RightAnswer == 3);
    child.CatchRight();
    CHECK(child.FullShells() == 1);
}

TEST_CASE("a fish with the number is in the picture 3 s after it was named, and again after each catch")
{
    for (std::string size : {"1280x720", "1024x768", "2400x1080"}) {
        CAPTURE(size);
        // Starts without looking on, so that the naming of the first number isn't missed.
        Angler child("EN", 0);
        child.Do("resize " + size);
        for (int number : {1, 2}) {
            CAPTURE(number);
            while (child.Game()->RightAnswer != number) child.world->Play(0.1f);
            Sounds::heard.clear();
            auto isNamed = [&](auto& sound) { return sound.clip == gamePlaySound::NumberWord(number).name; };
            while (std::ranges::none_of(Sounds::heard, isNamed)) child.world->Play(0.1f);
            // The wait of 3 s begins with the naming in the first round, and after that with the
            // end of CatchRight().
            for (int caught = 0; caught < 5; ++caught) {
                child.world->Play(3);
                CHECK(child.SeesRight());
                child.CatchRight();
            }
        }
        child.Do("resize 1280x720");
    }
}

TEST_CASE("who had no room comes one after another, and only two of them are special")
{
    Angler child;
    auto sea = child.Game()->objContent;
    child.Game()->isFunLevel = true;
    // A fish that fills the whole sea leaves no room for others, so the eight asked for below have
    // to queue until it is destroyed.
    Object& giant = Copy(*child.Game()->object->Find("Patterns/Fish_1"), *sea->FishPanel);
    giant.size = {3000, 3000};
    giant.Show();
    for (int i = 0; i < 8; ++i) sea->Run(sea->GenerateSpecialFish(0));
    child.world->Play(3);
    giant.DestroyNow();
    auto count = [&](std::string kind) {
        return std::ranges::count_if(sea->FishPanel->Children(), [&](auto& fish) { return fish->name.starts_with(kind); });
    };
    for (int i = 0; i < 40; ++i) {
        auto before = sea->FishPanel->Children().size();
        child.world->Play(0.4f);
        // Fish that swim off can lower the number, but within 0.4 s no more than one may be added.
        CHECK(sea->FishPanel->Children().size() <= before + 1);
        CHECK(count("SpecialFish_") <= 2);
    }
    CHECK(count("Fish_") > 3);
}

TEST_CASE("each creature has its own way with Pombo, and swims on")
{
    using Fish = FishModeController;
    Angler child("AR");
    child.Game()->isFunLevel = true;
    for (auto type : {Fish::Electric, Fish::Crab, Fish::Puffer, Fish::Whale, Fish::Dolphin}) {
        CAPTURE(int(type));
        // Found by its type and not by its name. The result is dereferenced at once, so there has
        // to be a pattern for each type in the list.
        auto& pattern = *std::ranges::find_if(child.Game()->object->Find("Patterns")->Children(), [&](auto& one) {
            return one->template Get<Fish>()->fishType == type;
        });
        Object& made = Copy(*pattern, *child.Game()->objContent->FishPanel);
        made.position = {-100, -60};
        made.Show();
        auto fish = made.Get<Fish>();
        fish->StartMoving(1, 1136);
        child.world->Play(0.1f);
        child.Game()->OnFishTap(*fish);
        // By now the encounter is over, and the creature is upright and back among the others. The
        // dolphin is left out of these two checks.
        child.world->Play(6.5f);
        if (type != Fish::Dolphin) {
            CHECK(std::abs(fish->object->rotation.z) < 1);
            CHECK(fish->object->Parent()->name == "FishPanel");
        }
        child.world->Play(12);
        // The Ref turns empty when its fish is destroyed, so this shows that it swam away and was
        // removed.
        CHECK(!fish);
    }
}

TEST_CASE("who leaves with a fish on the hook finds a clean home, and goes on with the next number")
{
    Angler child("HI");
    child.Catch([&](auto& fish) { return fish.txtVal == child.Game()->RightAnswer; });
    // One second is not enough to finish the catch, so the game is left in the middle of it.
    child.world->Play(1);
    StackManager::Instance->LeaveGame();
    child.world->Play(7);
    CHECK(StackManager::Instance->GetPeekScreenName() == "MainScreen");
    StackManager::Instance->Run(OpenGame("FishingMode_GamePlay"));
    REQUIRE(child.WaitsFor("FishingMode_GamePlay"));
    child.world->Play(6);
    CHECK(child.Game()->RightAnswer == 2);
    // The counter is stored after the game was left, so leaving can't overwrite it. A stored 9
    // opens with 11, and 19 starts over with 1.
    for (auto [place, number] : {std::pair{9, 11}, {19, 1}}) {
        StackManager::Instance->LeaveGame(), child.world->Play(7);
        Prefs::Set("CounterForSettingtext", place);
        StackManager::Instance->Run(OpenGame("FishingMode_GamePlay")), child.world->Play(6);
        CHECK(child.Game()->RightAnswer == number);
    }
}

TEST_CASE("on a narrow screen fishing has the close button of all games, and a notice over it moves nothing")
{
    Screen::Resize(1024, 768);
    Angler child;
    auto& stack = *StackManager::Instance;
    // Rounded to whole pixels, so that two places can be compared for equality.
    auto place = [&](const char* thing) {
        auto [left, low, width, height] = Camera::AreaOf(*stack.CanvasUI().FindNamed(thing));
        return std::array{std::round(left), std::round(low), std::round(width), std::round(height)};
    };
    auto button = place("Close_Right"), sea = place("Sea");
    stack.SpawnUIScreen("NoInternetConnectionErrorPopup"), child.world->Play(1);
    CHECK(place("Sea") == sea);
    child.Do("key Escape"), child.world->Play(1);
    stack.LeaveGame(), child.world->Play(7);
    stack.Run(OpenGame("TouchNumberMode")), child.world->Play(8);
    CHECK(place("Close_Right") == button);
    Screen::Resize(1280, 720);
}

TEST_CASE("two of five fish have the number, and the others one of ten")
{
    Angler child;
    std::map<Object*, int> numbers;
    // Plays 350 s without catching anything, so the number asked for stays the same. A fish is met
    // in many rounds but has one entry, under its address.
    for (int i = 0; i < 700; ++i, child.world->Play(0.5f))
        for (auto& fish : child.Game()->objContent->FishPanel->FindAll<FishModeController>()) numbers[fish->object.Get()] = fish->txtVal;
    std::set<int> others;
    for (auto& [fish, number] : numbers) others.insert(number);
    others.erase(child.Game()->RightAnswer);
    CHECK(others.size() == 10);
    float right = float(std::ranges::count_if(numbers, [&](auto& fish) { return fish.second == child.Game()->RightAnswer; })) / float(numbers.size());
    // doctest scales epsilon by one plus the larger value, so the share may lie 0.12 * 1.4 = 0.168
    // below 0.4.
    CHECK(right == doctest::Approx(0.4).epsilon(0.12));
}

TEST_CASE("the dolphin's trick fits the way that is left to it")
{
    // This row and the next differ in the first number alone, and 250 or 500 decides between Dance
    // and LowJump.
    CHECK(ChooseTrick(250, -1, 1136) == DolphinState::Dance);
    CHECK(ChooseTrick(500, -1, 1136) == DolphinState::LowJump);
    CHECK(ChooseTrick(-200, 1, 1136) == DolphinState::LowJump);
    CHECK(ChooseTrick(560, 1, 1136) == DolphinState::Rotate2);
}

TEST_CASE("the surface bends in columns, and stays below its crests")
{
    CHECK(SeaSwell::Height(0, 0) == doctest::Approx(0.668).epsilon(0.01));
    // The slope at 70 is compared with the rise from 69 to 71, divided by the distance of 2.
    CHECK(SeaSwell::Slope(70, 1) == doctest::Approx((SeaSwell::Height(71, 1) - SeaSwell::Height(69, 1)) / 2).epsilon(0.02));
    World world;
    Object& sea = world.Root().AddChild("Sea");
    sea.size = {800, 400};
    auto& wave = sea.Add<SeaSurfaceWave>();
    wave.sea = sea;
    MeshBuilder mesh;
    mesh.AddQuad({{-80, 100}}, {{80, 100}}, {{80, 195}}, {{-80, 195}});
    wave.Change(mesh);
    // Eleven columns with a lower and an upper corner each give 22. Between them lie ten strips of
    // two triangles, and 10 * 2 * 3 is 60.
    REQUIRE(mesh.corners.size() == 22);
    CHECK(mesh.triangles.size() == 60);
    CHECK(mesh.corners[1].place.y == doctest::Approx(195));                     // beyond the horizon
    // The lower corner of the first column is moved by the height of the swell at its own x.
    CHECK(mesh.corners[0].place.y == doctest::Approx(100 + SeaSwell::Height(-80, 0)));
}
