#include "ChildAtHome.h"
#include "game/frame/CullingManager.h"
#include "game/gameplay/GameRow.h"
#include "game/gameplay/ScreenManager.h"
#include "game/home/MainMenuLayout.h"
#include "game/modes/train/TrainMode_GamePlay.h"
#include "game/savedata/UserDataManager.h"
#include "game/seasons/ThemeBundleLoader.h"
#include "kit/device/device.h"

namespace {

/// The scene of the home with one season switched on.
struct InSeason : ChildAtHome {
    explicit InSeason(const std::string& season, bool packIsHere = true, const std::string& language = "EN") : ChildAtHome(language)
    {
        Prefs::Set("delivered_trainmode", 1);
        if (packIsHere) Prefs::Set("delivered_themebundle", 1);
        else Delivery::courses["themebundle"].seconds = 12;
        world->LoadScene("Scenes/" + season);
        world->Play(5);
    }
    ~InSeason()
    {
        ConstantData::ActiveEventTheme = Themes::Regular, ConstantData::ActiveTheme = Themes::SpringTheme;
        ThemeBundleLoader::Bundle.reset();
        Delivery::courses = {}, Device::answers = {};
    }

    std::string Picture(const std::string& of) { return StackManager::Instance->CanvasUI().Find(of)->Get<Image>()->sprite.name; }
    std::string Meadow() { return Picture("MainBack/Meadow"); }
    std::string FirstTile() { return MainMenuLayout::Instance->VisibleTiles().front()->name; }
    std::string Top() { return StackManager::Instance->GetPeekScreenName(); }
    void Tap(const std::string& thing, float seconds = 7) { Do("tap " + thing), world->Play(seconds); }
    void Leave() { StackManager::Instance->OnBackButtonPressed(true, true), world->Play(8); }
    Ref<Object> Game() { return StackManager::Instance->PeekScreen(); }
    std::string Loads() { return Game()->FindFirst<TrainModeDraggable>()->Thing().name; }
};

struct Scenery {
    Play play;
    Object& seasons = play.scene.AddChild("Seasons");
    ~Scenery() { ConstantData::ActiveEventTheme = Themes::Regular, ConstantData::ActiveTheme = Themes::SpringTheme; }

    ThemeSlot& Slot(Themes theme, bool on, Ref<Object> thing, Ref<Object> replaced = {})
    {
        auto& slot = seasons.AddChild("Slot").Add<ThemeSlot>();
        slot.theme = theme, slot.themeObjects = {thing};
        if (replaced) slot.regularObjectsToHide = {replaced};
        slot.Enable(on);
        return slot;
    }
};

}

TEST_CASE("the first season that is switched on counts: its things show, and what they replace hides")
{
    Scenery s;
    Ref<Object> eggs = s.play.scene.AddChild("Eggs"), leaves = s.play.scene.AddChild("Leaves"), snow = s.play.scene.AddChild("Snow"), flowers = s.play.scene.AddChild("Flowers"), bees = s.play.scene.AddChild("Bees");
    s.Slot(Themes::Easter, false, eggs, bees), s.Slot(Themes::Regular, true, eggs), s.Slot(Themes::Autumn, true, leaves, flowers), s.Slot(Themes::Christmas, true, snow, bees);
    s.seasons.Add<EventThemeController>();
    CHECK(EventThemeController::IsThemeActive(Themes::Autumn));
    CHECK(!EventThemeController::IsThemeActive(Themes::Regular));
    CHECK(leaves->IsShown());
    CHECK((!eggs->IsShown() && !snow->IsShown() && !flowers->IsShown()));
    CHECK(bees->IsShown());
}

TEST_CASE("in autumn the train loads the harvest, helps once for itself, and has spring again afterwards")
{
    InSeason child("Autumn");
    CHECK(child.Meadow() == "autumn_meadow");
    CHECK(child.FirstTile() == "AutumnTrainMode");
    Prefs::Set("isTrainModeHelp", 1);
    child.Tap("AutumnTrainMode", 16);
    REQUIRE(child.Top() == "TrainMode_GamePlay");
    CHECK(child.Loads().starts_with("AutumnObject_"));
    child.Game()->Get<TrainMode_GamePlay>()->StopHandHelpAnimation();
    CHECK(Prefs::GetInt("Autumn_isTrainModeHelp") == 1);
    child.Leave();
    CHECK(!child.Sees("AutumnTrainMode/badge_animation"));

    GameRow::With(&GameRow::tile, "box8")->Open(), child.world->Play(16);
    CHECK(!child.Loads().starts_with("AutumnObject_"));
    CHECK(child.Picture("TrainMode_GamePlay/Background/SpringBackground/Bottom") == "back");
    child.Leave();

    UserDataManager::SetReportCardElementData("ReportCardData", "IsTrainMode", "off");
    MainMenuLayout::Instance->Apply();
    CHECK(child.FirstTile() == "box1");
}

TEST_CASE("at Halloween numbers are written under the moon, and no surprise comes between them")
{
    InSeason child("Halloween");
    auto garden = [] { return StackManager::Instance->CanvasUI().Find("GamePlayMainBG/BgImages/RedesignGarden")->IsShown(); };
    ScreenManager::Instance->CompletionCount = 2;
    Prefs::Set("isCertificateUnlockPopupShow", 1);
    child.Tap("HalloweenTracingMode");
    REQUIRE(child.Top() == "LetterSelection");
    CHECK(child.Sees("HalloweenGameplayBackdrop"));
    CHECK(!garden());
    child.Tap("btn3", 8);
    REQUIRE(child.Top() == "GamePlay");
    CHECK(!ScreenManager::Instance->RewardComesFirst());
    child.Leave();
    CHECK(!child.Sees("HalloweenGameplayBackdrop"));
    child.Tap("box3");
    CHECK(garden());
    CHECK(ScreenManager::Instance->RewardComesFirst());
}

TEST_CASE("on the first start the meadow changes behind the next curtain, and the season's tile tells what it waits for")
{
    InSeason child("Autumn", false);
    CHECK(child.Meadow() == "garden_meadow");
    CHECK(child.Sees("AutumnTrainMode/ProgressIcon"));
    child.world->Play(10);
    CHECK(child.Meadow() == "garden_meadow");
    CHECK(child.Sees("AutumnTrainMode/badge_animation"));
    child.Tap("box3"), child.Leave();
    CHECK(child.Meadow() == "autumn_meadow");
}

TEST_CASE("what stands on the meadow does its trick once, however often it is touched")
{
    InSeason child("Autumn");
    auto look = [&] { return child.Picture("MainBack/Season/Autumn(Clone)/Hedgehog/Look"); };
    Sounds::heard.clear();
    child.Tap("Hedgehog", 0.5f), child.Tap("Hedgehog", 0.5f);
    CHECK(look() == "autumn_hedgehog_ball");
    CHECK(std::ranges::count_if(Sounds::heard, [](auto& sound) { return sound.clip == "giggle"; }) == 1);
    child.world->Play(2);
    CHECK(look() == "autumn_hedgehog");
}
