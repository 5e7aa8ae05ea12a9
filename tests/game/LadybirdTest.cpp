/*
 * Plays a small game out of a test pack through the home, the curtain, the Next button and the
 * screen stack. Child fetches the pack with a first tap on the tile and Open() starts the game
 * with another. LadybirdMode then goes round: Deal() shows the ladybirds, the last tap offers
 * Next, and Next deals again. The tests follow this by the count of rounds, with waits that end
 * shortly before and after the game's own delays.
 */
#include "ChildAtHome.h"
#include "game/content/AllInOneAssetBundleManager.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/CloseAnim.h"
#include "game/gameplay/GameRow.h"
#include "game/gameplay/LoadingScreen_CC.h"
#include "game/gameplay/MainScreen_Pombo.h"
#include "game/gameplay/ModeBase.h"
#include "game/gameplay/ScreenManager.h"
#include "game/home/MainMenuLayout.h"
#include "game/home/MainScreen.h"
#include "game/savedata/UserDataManager.h"
#include "kit/sound/sound.h"

namespace {

// The call runs while the program starts, before the tests. Its names must match theirs: they tap
// the tile, look for the screen on the stack and set the delivery of the pack by these words.
const bool hangs = GameRow::Add({.tile = "LadybirdMode", .press = "OnLadybirdMode", .screen = "LadybirdMode_GamePlay", .location = "Ladybirds",
    .pack = "ladybirds", .openedKey = "LadybirdModeBundleDownLoaded", .badgeKey = "IsLadybirdModeBadge"});

/// A game as small as can be, out of a delivered pack: three ladybirds fly away one by one, and the next three come.
class LadybirdMode : public ModeBase {
public:
    // Static, so the tests can read it without a game at hand; it outlives the game, and Child
    // sets it back to 0.
    static inline int rounds;
    Ref<Object> meadow;

private:
    void Bind(Binder& b) override { b("meadow", meadow)("hello", hello)("OnLadybird", &LadybirdMode::OnLadybird); }
    void AtFirstFrame() override
    {
        Pombo()->Show();
        Run(Begin());
    }
    // Pombo stands on the canvas, outside the game, and would stay in the home if it weren't
    // hidden here.
    void OnBeforeDestroy() override { Pombo()->Hide(); }
    static Ref<Object> Pombo() { return StackManager::Instance->CanvasUI().Find("LionParent/Lion"); }

    Routine Begin()
    {
        // Nothing can be tapped and no round counts until the leaves have parted.
        meadow->Hide();
        co_await LeavesPart();
        PlayBeside(*this, hello);
        Deal();
    }
    void Deal()
    {
        ++rounds;
        meadow->Show();
        // The taps of the last round hid them one by one, so showing the meadow alone would leave
        // it empty.
        for (auto& ladybird : meadow->Children()) ladybird->Show();
    }
    void OnLadybird(Ref<Object> ladybird)
    {
        if (!gameInputController::Instance->canInput) return;
        ladybird->Hide();
        // Relies on FindFirst passing over hidden buttons: after the third tap it finds none, and
        // Next is offered, to press itself after 4 seconds.
        if (!meadow->FindFirst<Button>()) CloseAnim::Instance->OfferNext(4);
    }
    Routine OnNextButtonClick() override
    {
        meadow->Hide();
        co_await Seconds(0.5f);
        // When a reward comes first, this routine ends without dealing a round.
        if (ScreenManager::Instance->RewardComesFirst()) co_return;
        Deal();
    }

    Clip hello;
};
REGISTER(LadybirdMode)

struct Child : ChildAtHome {
    explicit Child(bool hasPack = true)
    {
        Delivery::source = TEST_FILES "/game/packs";
        Object& tile = Create("UIPrefeb/LadybirdTile", *MainScreen::Instance->object);
        tile.name = "LadybirdMode";
        tile.SetOrder(1);                                  // the ground comes first
        MainMenuLayout::Instance->Apply();
        world->Play(0.1f);
        LadybirdMode::rounds = 0;
        // The first tap fetches the pack and leaves the home on top. Without it, a test can set
        // the course of the delivery first.
        if (hasPack) Do("tap LadybirdMode"), world->Play(3);            // fetches it
    }
    // The first deal comes between 3 and 3.6 seconds after the tap, so after 4 the ladybirds are
    // there.
    void Open() { Do("tap LadybirdMode"), world->Play(4); }
    void Solve()
    {
        for (auto ladybird : {"Red", "Blue", "Green"}) Do("tap " + std::string(ladybird));
    }
    void DragBar() { Do("press 1 1218 62"), Do("move 1 60 62 0.3"), Do("release 1"); }
};

}

TEST_CASE("a game out of a pack opens behind the curtain, and begins when the leaves part")
{
    Child child;
    UserDataManager::SetOrAddPrefsValue("IsLadybirdModeBadge", "0");
    Sounds::heard.clear();
    child.Do("tap LadybirdMode");
    // By now the screen is on the stack but the curtain still hides it, so no round has been
    // dealt.
    child.world->Play(3);
    CHECK(StackManager::Instance->GetPeekScreenName() == "LadybirdMode_GamePlay");
    CHECK(CloseAnim::Instance->Location == "Ladybirds");
    CHECK(LadybirdMode::rounds == 0);
    child.world->Play(0.6f);
    CHECK(LadybirdMode::rounds == 1);
    CHECK_FALSE(child.Sees("MainScreen"));
    CHECK(Prefs::GetInt("LadybirdModeBundleDownLoaded") == 2);
    CHECK(UserDataManager::GetPrefsValueString("IsLadybirdModeBadge") == "1");
}

TEST_CASE("a pack that can't be had or takes its time leaves the home as it is; who goes elsewhere meanwhile stays there")
{
    // One delivery fails; the other needs 9 seconds, more than Open() waits.
    for (auto course : {Delivery::Course{0, Delivery::Error::BundleUnavailable}, Delivery::Course{9}}) {
        Child child(false);
        Delivery::courses["ladybirds"] = course;
        child.Open();
        CHECK(child.Sees("MainScreen"));
        child.Do("tap LadybirdMode"), child.world->Play(2.5f);
        // The slow pack is due within these 10 seconds, when another game is open, and mustn't put
        // a second one beside it.
        child.Do("tap box3"), child.world->Play(10);
        CHECK(StackManager::Instance->GetPeekScreenName() == "TouchNumberMode");
        CHECK(Scene().FindAll<ModeBase>().size() == 1);
        // The courses are static and would reach into the tests that follow.
        Delivery::courses.clear();
    }
}

TEST_CASE("Next presses itself after a while; who presses it first has pressed it once")
{
    Child child;
    child.Open();
    child.Solve();
    // Next waits 4 seconds and the deal half a second more, about 4.5 in all: 3.8 falls before it,
    // 3.8 + 1.5 = 5.3 after it.
    child.world->Play(3.8f);
    CHECK(LadybirdMode::rounds == 1);
    child.world->Play(1.5f);
    CHECK(LadybirdMode::rounds == 2);

    ScreenManager::Instance->CompletionCount = 0;           // no surprise in between
    child.Solve();
    child.world->Play(0.2f);
    Vec3 place = CloseAnim::Instance->NextButton->position;
    child.Do("tap NextButton");                             // while it still comes in
    // Long enough for the button's own press to come as well, which would make 4 rounds, if the
    // tap hadn't called it off.
    child.world->Play(6);
    CHECK(LadybirdMode::rounds == 3);
    child.Solve();
    child.world->Play(2);
    // The tap caught the button more than 10 below its resting place; next time it must still come
    // in all the way.
    CHECK(CloseAnim::Instance->NextButton->position.y > place.y + 10);
    CHECK(CloseAnim::Instance->NextButton->position == Vec3{-68, 68});
}

TEST_CASE("left at any moment by the bar, the back key or after a pause, a game leaves a clean home and can be played again")
{
    Child child;
    auto home = Home();
    for (std::string way : {"bar", "back", "pause"})
        for (int seed = 1; seed <= 50; ++seed) {
            CAPTURE(way);
            CAPTURE(seed);
            // The seed alone sets the moments, so a failing one can be played again.
            RandomSource chance{std::uint64_t(seed)};
            int before = LadybirdMode::rounds;
            child.Open();
            REQUIRE(LadybirdMode::rounds == before + 1);
            if (chance.Whole(0, 2)) child.Solve();
            // Up to 8 seconds reach past the change of rounds at about 4.5, so the game is left
            // before, during and after it.
            child.world->Play(chance.Fraction(0, 8));
            if (way == "pause") child.Do("pause 20"), child.world->Play(chance.Fraction(0, 1));
            // Input may be closed at that moment, and a surprise is seen to its end.
            for (int tries = 0; tries < 3 && StackManager::Instance->GetPeekScreenName() != "MainScreen"; ++tries) {
                if (ScreenManager::Instance->checkPreiousScreen()) REQUIRE(child.WaitsFor("Meadow", 60));
                if (way == "back") child.Do("key Escape"), child.world->Play(chance.Fraction(0.1f, 1)), child.Do("key Escape");
                else child.DragBar();
                child.world->Play(5);
            }
            REQUIRE(Home() == home);
            CHECK(gameInputController::Instance->canInput);
        }
}

TEST_CASE("a curtain that closes again while its leaves part hides what comes as long as ever")
{
    Child child;
    // The second closing comes 3.2 seconds after the first and must count afresh: the curtain is
    // still there 2.9 seconds later and gone after 3.1.
    for (float before : {0.0f, 3.2f}) {
        child.world->Play(before);
        MainScreen_Pombo::Instance->OnLoadingScreen();
        CHECK(LoadingScreen_CC::IsShowing());
    }
    child.world->Play(2.9f);
    CHECK(LoadingScreen_CC::IsShowing());
    child.world->Play(0.2f);
    CHECK_FALSE(LoadingScreen_CC::IsShowing());
}

TEST_CASE("a game that ends by itself leaves a home with all its keys")
{
    Child child;
    auto home = Home();
    child.Open();
    child.world->Play(1);
    Scene().FindFirst<LadybirdMode>()->CloseMode();
    child.world->Play(5);
    CHECK(Home() == home);
}

TEST_CASE("two packs that find no network are one notice")
{
    Child child;
    for (int pack = 0; pack < 2; ++pack) AllInOneAssetBundleManager::NoInternet.Raise(), child.world->Play(1);
    CHECK(StackManager::Instance->GetPeekScreenName() == "NoInternetConnectionErrorPopup");
    // The home lies directly under the notice, so the second call didn't stack another.
    CHECK(StackManager::Instance->PeekScreen(1)->name == "MainScreen");
}
