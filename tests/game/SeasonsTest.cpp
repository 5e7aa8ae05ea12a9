/*
 * Plays through the seasonal dress of the home and the games that come with it. InSeason loads a
 * season's scene into a child's world, taps and leaves as a player would, and takes the season off
 * again when it is destroyed; the small readers below it tell what the canvas shows at that
 * moment. Scenery does without the home and builds bare theme slots by hand, for the rule of which
 * slot wins. Themes and deliveries are statics, so both helpers have to put them back before the
 * next test begins.
 */
#include "Loader.h"
#include "Writer.h"
#include "game/gameplay/CombinedModesController.h"
#include "game/gameplay/GameRow.h"
#include "game/gameplay/LoadingScreen_CC.h"
#include "game/gameplay/ScreenManager.h"
#include "game/home/HomeFriend.h"
#include "game/home/MainMenuLayout.h"
#include "game/seasons/ThemeBundleLoader.h"

namespace {

/// The home with one season switched on, as after a restart.
struct InSeason {
    // Borrowed: the child has to be declared first and outlive this, since Tap and Leave go on
    // playing its world.
    ChildAtHome& child;

    InSeason(ChildAtHome& child, const std::string& season, bool packIsHere = true) : child(child)
    {
        // The train's pack counts as delivered in either case. With packIsHere false the theme's
        // pack is still on its way for 12 seconds, of which the constructor plays 5. All this has
        // to stand before the scene loads, since a start is what is being tried.
        Prefs::Set("delivered_trainmode", 1);
        if (packIsHere) Prefs::Set("delivered_themebundle", 1);
        else Delivery::courses["themebundle"].seconds = 12;
        child.world->LoadScene("Scenes/" + season);
        child.world->Play(5);
    }
    ~InSeason()
    {
        // Without this the next test would begin in the season of this one, with its bundle and
        // its slow delivery.
        ConstantData::ActiveEventTheme = Themes::Regular, ConstantData::ActiveTheme = Themes::SpringTheme;
        ThemeBundleLoader::Bundle.reset();
        Delivery::courses = {};
    }

    // The seconds let the world finish what the tap began; a test that wants to look in the middle
    // of something passes fewer.
    void Tap(const std::string& thing, float seconds = 7) { child.Do("tap " + thing), child.world->Play(seconds); }
    void Leave() { StackManager::Instance->LeaveGame(), child.world->Play(8); }
};

std::string Wears(const std::string& of) { return StackManager::Instance->CanvasUI().Find(of)->Get<Image>()->sprite.name; }
std::string Meadow() { return Wears("MainBack/Meadow"); }
std::string FirstTile() { return MainMenuLayout::Instance->VisibleTiles().front()->name; }
bool Garden() { return StackManager::Instance->CanvasUI().Find("GamePlayMainBG/BgImages/RedesignGarden")->IsShown(); }

struct Scenery {
    Play play;
    Object& seasons = play.scene.AddChild("Seasons");
    ~Scenery() { ConstantData::ActiveEventTheme = Themes::Regular, ConstantData::ActiveTheme = Themes::SpringTheme; }

    Ref<Object> Thing() { return play.scene.AddChild("Thing"); }
    void Slot(Themes theme, bool on, Ref<Object> thing, std::vector<Ref<Object>> replaced = {})
    {
        auto& slot = seasons.AddChild("Slot").Add<ThemeSlot>();
        // The lists are filled before the slot is switched on or off, so no slot is ever on with
        // empty lists.
        slot.theme = theme, slot.themeObjects = {thing}, slot.regularObjectsToHide = replaced;
        slot.Enable(on);
    }
};

}

TEST_CASE("the first season that is switched on counts: its things show, and what they replace hides")
{
    Scenery s;
    auto eggs = s.Thing(), leaves = s.Thing(), snow = s.Thing(), flowers = s.Thing(), bees = s.Thing();
    // Easter is off and Regular stands for no season, so Autumn is the first that counts: leaves
    // show and flowers hide. Christmas is on too but comes later, so its snow hides and the bees
    // it would replace stay.
    s.Slot(Themes::Easter, false, eggs, {bees}), s.Slot(Themes::Regular, true, eggs),
        s.Slot(Themes::Autumn, true, leaves, {flowers}), s.Slot(Themes::Christmas, true, snow, {bees});
    // The controller comes last, when the slots are already children of its object.
    s.seasons.Add<EventThemeController>();
    CHECK(EventThemeController::IsThemeActive(Themes::Autumn));
    CHECK(!EventThemeController::IsThemeActive(Themes::Regular));
    CHECK((leaves->IsShown() && bees->IsShown()));
    CHECK((!eggs->IsShown() && !snow->IsShown() && !flowers->IsShown()));
}

TEST_CASE("in autumn three trains bring the harvest home, help once for themselves, and the next one has spring again")
{
    Loader child;
    InSeason autumn(child, "Autumn");
    CHECK(Meadow() == "autumn_meadow");
    CHECK(FirstTile() == "AutumnTrainMode");
    // The everyday train has given its help already; the autumn train must still give its own and
    // note it under a key of its own.
    Prefs::Set("isTrainModeHelp", 1);
    autumn.Tap("AutumnTrainMode");
    // Nine wagons make three trains of three. Wagons 2, 5 and 8 complete a train, which needs 22
    // seconds to leave and make way, the others 5.
    for (int wagon = 0; wagon < 9; ++wagon) {
        CAPTURE(wagon);
        child.WaitUntilAsked();
        CHECK(child.Wanted().starts_with("AutumnObject_"));
        child.Fill(), child.world->Play(wagon % 3 == 2 ? 22 : 5);
    }
    CHECK(Prefs::GetInt("Autumn_isTrainModeHelp") == 1);
    autumn.Leave();
    CHECK(!child.Sees("AutumnTrainMode/badge_animation"));

    // The same game opened from its everyday tile, while the season is still on: neither the
    // harvest nor the autumn picture may come along.
    GameRow::With(&GameRow::tile, "box8")->Open(), child.world->Play(8);
    child.WaitUntilAsked();
    CHECK(!child.Wanted().starts_with("AutumnObject_"));
    CHECK(Wears("TrainMode_GamePlay/Background/SpringBackground/Bottom") == "back");
    autumn.Leave();

    // Switching the train off in the report card takes the autumn tile away as well, once the menu
    // has been applied again.
    UserDataManager::SetReportCardElementData("ReportCardData", "IsTrainMode", "off");
    MainMenuLayout::Instance->Apply();
    CHECK(FirstTile() == "box1");
}

TEST_CASE("at Halloween four numbers are written under the moon, and the surprise that is due waits for the garden")
{
    for (auto language : {"EN", "HI"}) {
        CAPTURE(language);
        Writer child(language);
        InSeason halloween(child, "Halloween");
        // Two completions are put in by hand. The four numbers written under the moon must leave
        // them at 2, and the reward may come first only in the garden, behind box3.
        ScreenManager::Instance->CompletionCount = 2;
        halloween.Tap("HalloweenTracingMode");
        CHECK(child.Sees("HalloweenGameplayBackdrop"));
        CHECK(!Garden());
        if (child.Sees("DigitTypes/Own")) halloween.Tap("DigitTypes/Own", 1);          // in Hindi they are written as at home
        halloween.Tap("btn1", 4);
        for (int number = 1; number <= 4; ++number) {
            child.WriteNumber();
            // After the fourth number there is no next one to ask for.
            if (number < 4) child.Do("tap NextButton"), child.world->Play(2);
        }
        CHECK(ScreenManager::Instance->CompletionCount == 2);
        halloween.Leave();
        CHECK(!child.Sees("HalloweenGameplayBackdrop"));
        halloween.Tap("box3");
        CHECK(Garden());
        CHECK(ScreenManager::Instance->RewardComesFirst());
    }
}

TEST_CASE("on the first start the meadow changes behind the next curtain, and the season's tile tells what it waits for")
{
    ChildAtHome child;
    InSeason autumn(child, "Autumn", false);
    CHECK(Meadow() == "garden_meadow");
    CHECK(child.Sees("AutumnTrainMode/ProgressIcon"));
    // 5 seconds and 10 more are past the 12 of the delivery, so the tile trades its progress for a
    // badge. The meadow stays as it was, because it would change before the child's eyes.
    child.world->Play(10);
    CHECK(Meadow() == "garden_meadow");
    CHECK(child.Sees("AutumnTrainMode/badge_animation"));
    // Going into a game and out again draws the curtain behind which the meadow may change.
    autumn.Tap("box3"), autumn.Leave();
    CHECK(Meadow() == "autumn_meadow");
}

TEST_CASE("what stands on the meadow does its trick once, however often it is touched")
{
    ChildAtHome child;
    InSeason autumn(child, "Autumn");
    auto look = [] { return Wears("MainBack/Season/Autumn(Clone)/Hedgehog/Look"); };
    // Forgets what was heard while the home came up, so that the count below is of these taps
    // alone.
    Sounds::heard.clear();
    // The second tap comes half a second after the first, in the middle of the trick, and must
    // neither start it anew nor giggle again.
    autumn.Tap("Hedgehog", 0.5f), autumn.Tap("Hedgehog", 0.5f);
    CHECK(look() == "autumn_hedgehog_ball");
    CHECK(std::ranges::count_if(Sounds::heard, [](auto& sound) { return sound.clip == "giggle"; }) == 1);
    child.world->Play(2);
    CHECK(look() == "autumn_hedgehog");
}

TEST_CASE("the heap of leaves makes room when Zuli looks up, and is there again afterwards")
{
    ChildAtHome child;
    InSeason autumn(child, "Autumn");
    auto heap = StackManager::Instance->CanvasUI().FindNamed("LeafHeap");
    float height = heap->position.y;
    REQUIRE(child.WaitsFor("Other_Spine"));
    child.world->Play(1);
    CHECK(heap->position.y < -100);
    child.world->Play(8);
    CHECK(!child.Sees("Other_Spine"));
    // Compared exactly: the heap has to return to its own place, or it would wander a little with
    // each look.
    CHECK(heap->position.y == height);
}

TEST_CASE("when school begins Pombo carries his bag, and the ride leads through the village to school and home again")
{
    ChildAtHome child;
    InSeason school(child, "School");
    CHECK(Meadow() == "school_meadow");
    CHECK(FirstTile() == "BackToSchoolMode");
    CHECK(Scene().FindFirst<HomeFriend>()->object->Get<Skeleton>()->Current()->name.starts_with("Bag/"));
    school.Tap("BackToSchoolMode");
    CHECK(Scene().name == "SchoolRide");
    CHECK(Scene().Find("Road/School/Picture")->Get<Image>()->sprite.name == "ride_school");
    CHECK(!LoadingScreen_CC::IsShowing());
    // The ride is a scene of its own, so the way home is GoHome and not the stack's LeaveGame.
    CombinedModesController::GoHome(), child.world->Play(8);
    CHECK(StackManager::Instance->GetPeekScreenName() == "MainScreen");
    CHECK(!child.Sees("BackToSchoolMode/badge_animation"));
}
