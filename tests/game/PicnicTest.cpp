#include "ChildAtHome.h"
#include "PicnicMode.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/gameplay/CloseAnim.h"
#include "game/gameplay/GameRow.h"
#include "game/gameplay/LionScriptGamePlay.h"
#include "kit/draw/camera.h"
#include "kit/sound/sound.h"

namespace {

struct Child : ChildAtHome {
    void Open()
    {
        StackManager::Instance->Run(OpenGame("PicnicMode"));
        world->Play(4.5f);
    }
    static PicnicMode& Game() { return *PicnicMode::Instance; }
    static Object& Thing(const std::string& name) { return *Game().object->FindNamed(name); }
    static Vec3 On(Object& thing) { return Camera::ToScreen(thing.WorldPosition()); }

    void Press(Object& thing, int finger = 1) { Input::Press(finger, On(thing)), world->Frame(); }
    void Move(Vec3 to, int finger = 1) { Input::Move(finger, to), world->Play(0.2f); }
    void Release(Vec3 at, int finger = 1) { Input::Release(finger, at), world->Frame(); }
    void Drag(Object& thing, Object& to)
    {
        Press(thing), Move(On(to)), Release(On(to));
        world->Play(0.6f);
    }
    static bool IsIn(const std::string& place, const std::string& fruit)
    {
        auto holder = Game().object->Find(place);
        return bool(holder->Find(fruit));
    }
    static std::string Row()
    {
        std::string row;
        for (auto& seat : Game().tray->Children()) row += seat->name + ' ';
        return row;
    }
};

constexpr auto fullRow = "Apple Banana Orange Strawberry ";

}

TEST_CASE("fruit goes along with the finger into the basket, and home from anywhere else")
{
    Child child;
    child.Open();
    child.Press(child.Thing("Banana"));
    child.Move({300, 500});
    CHECK((child.On(child.Thing("Banana")) - Vec3{300, 500}).Length() < 30);
    CHECK(child.Thing("Banana").Parent() == child.Game().object.Get());
    CHECK(child.Row() == "Apple Seat Orange Strawberry ");
    child.Release({300, 500});
    child.world->Play(0.5f);
    CHECK(child.Row() == fullRow);
    CHECK(child.Thing("Banana").scale == Vec3{1, 1, 1});

    child.Drag(child.Thing("Banana"), *child.Game().basket);
    CHECK(child.IsIn("Basket", "Banana"));
    CHECK(child.Row() == "Apple Orange Strawberry ");
}

TEST_CASE("a drag that nobody ends goes home: the gate closes, the device pauses, the screen hides")
{
    Child child;
    child.Open();
    Object& banana = child.Thing("Banana");
    for (int way = 0; way < 4; ++way) {
        CAPTURE(way);
        child.Press(banana);
        child.Move(child.On(*child.Game().basket));         // where it would be welcome
        if (way == 0) gameInputController::Instance->DisableInputForDelay(0.2f);
        if (way == 1) child.Do("pause 3");
        if (way == 2) child.Game().object->Hide(), child.Release({300, 300}), child.Game().object->Show();
        if (way == 3) gameInputController::Instance->DisableInput(), gameInputController::Instance->EnableInput();
        child.world->Play(0.6f);
        CHECK(child.Row() == fullRow);
        child.Release(child.On(*child.Game().basket));
        child.world->Play(0.5f);
        CHECK(child.Row() == fullRow);
    }
    child.Drag(banana, *child.Game().basket);
    CHECK(child.IsIn("Basket", "Banana"));
}

TEST_CASE("two fingers have one fruit; it can be caught on its way home")
{
    Child child;
    child.Open();
    Object &apple = child.Thing("Apple"), &orange = child.Thing("Orange");
    child.Press(apple), child.Press(apple, 2), child.Press(orange, 3);
    child.Move({400, 400}), child.Move({900, 600}, 2), child.Move({800, 500}, 3);
    CHECK((child.On(apple) - Vec3{400, 400}).Length() < 30);
    CHECK(child.Row() == "Seat Banana Orange Strawberry ");
    child.Release({900, 600}, 2), child.Release({800, 500}, 3);
    CHECK_FALSE(static_cast<bool>(apple.Get<Dragged>()->IsHome()));

    child.Release({400, 400});
    child.world->Play(0.1f);
    Vec3 caught = child.On(apple);
    child.Press(apple), child.Move({500, 450});
    child.world->Play(0.5f);
    CHECK((child.On(apple) - Vec3{500, 450}).Length() < 30);
    CHECK_FALSE((caught - Vec3{500, 450}).Length() < 5);
    child.Release({500, 450});
    child.world->Play(0.5f);
    CHECK(child.Row() == fullRow);
    CHECK(apple.scale == Vec3{1, 1, 1});
}

TEST_CASE("a finger that comes a moment too early has its fruit as soon as that may be taken")
{
    Child child;
    child.Open();
    gameInputController::Instance->DisableInputForDelayKeyboard(0.5f);
    child.Press(child.Thing("Apple")), child.Move({400, 400});
    CHECK(child.Row() == fullRow);
    child.world->Play(0.5f);
    child.Move({500, 450});
    CHECK((child.On(child.Thing("Apple")) - Vec3{500, 450}).Length() < 30);
    child.Release({500, 450});
    child.Press(child.Thing("Banana")), child.Release({});
    child.Move({300, 300});                                 // nobody drags any more
    child.world->Play(0.5f);
    CHECK(child.Row() == fullRow);
}

TEST_CASE("the hand carries a picture to the basket again and again, until a finger takes over")
{
    Child child;
    child.Open();
    Object& hand = *child.Game().hand->object;
    bool sawPicture = false;
    float highest = -1000;
    for (int i = 0; i < 60; ++i) {
        child.world->Play(0.1f);
        sawPicture |= bool(hand.Find("Held/Apple(Clone)")) && hand.Find("Held")->IsShown();
        highest = std::max(highest, hand.position.y);
    }
    CHECK(sawPicture);
    CHECK(hand.FindAll<Dragged>(Among::All).empty());
    CHECK(highest > child.Game().basket->position.y - 5);
    CHECK(hand.IsShown());
    child.Press(child.Thing("Apple")), child.Move({400, 400});
    CHECK_FALSE(hand.IsShown());
    child.Release({400, 400});
    child.world->Play(0.5f);
    CHECK(hand.IsShown());
    child.Game().tray->Hide();
    child.world->Play(0.1f);
    CHECK_FALSE(hand.IsShown());
    child.Game().hand->Tap(child.Game().basket);
    child.world->Play(2);
    CHECK(hand.IsShown());
    child.Game().basket->Destroy();
    child.world->Play(0.1f);
    CHECK_FALSE(hand.IsShown());
}

TEST_CASE("the hand goes through points, and once means once")
{
    Child child;
    child.Open();
    auto& hand = *child.Game().hand;
    Vec3 corner = child.Thing("Orange").WorldPosition() + Vec3{0, 3};
    auto shown = hand.Trace({child.Thing("Apple").WorldPosition(), corner, child.Game().basket->WorldPosition()}, 1);
    float nearest = 100;
    for (int i = 0; i < 200 && shown; ++i) {
        child.world->Frame();
        nearest = std::min(nearest, (hand.object->WorldPosition() - corner).Length());
    }
    CHECK(nearest < 0.1f);
    CHECK((hand.object->WorldPosition() - child.Game().basket->WorldPosition()).Length() < 0.01f);
    CHECK_FALSE(hand.object->IsShown());
}

TEST_CASE("Pombo stands before the game, says his sentence and rests again")
{
    Child child;
    Sounds::heard.clear();
    child.Open();
    auto pombo = LionScriptGamePlay::Instance->object;
    CHECK(pombo->Parent()->Order() == child.Game().object->Order() + 1);
    CHECK(pombo->Get<Skeleton>()->Current()->name == "2048/Po_Lets_play");
    CHECK(std::any_of(Sounds::heard.begin(), Sounds::heard.end(), [](auto& sound) { return sound.clip == "right"; }));
    child.world->Play(5);
    CHECK(pombo->Get<Skeleton>()->Current()->name == "Idle");
}

TEST_CASE("left in the middle of a drag, by the bar, the back key and after a pause, the game leaves a clean home and can be played again")
{
    Child child;
    auto home = Home();
    for (std::string way : {"bar", "back", "pause"})
        for (int seed = 1; seed <= 50; ++seed) {
            CAPTURE(way);
            CAPTURE(seed);
            RandomSource chance{std::uint64_t(seed)};
            child.Open();
            child.world->Play(chance.Fraction(0, 3));
            child.Drag(child.Thing("Apple"), *child.Game().basket);
            REQUIRE(child.IsIn("Basket", "Apple"));
            child.world->Play(0.4f);

            auto place = [&] { return Vec3{chance.Fraction(100, 1100), chance.Fraction(50, 650)}; };
            child.Press(*child.Game().tray->Children()[size_t(chance.Whole(0, 3))]);
            for (int moves = chance.Whole(0, 4); moves >= 0; --moves) child.Move(place());
            if (chance.Whole(0, 3) == 0) child.Release(place()), child.world->Play(chance.Fraction(0, 0.3f));

            if (!gameInputController::Instance->canInput) child.world->Play(0.4f);          // it has landed in the basket
            if (way == "pause") {
                child.Do("pause 2");
                child.world->Play(0.5f);
                CHECK(child.Row().find("Seat") == std::string::npos);
            }
            if (way == "back") {
                child.Do("key Escape"), child.world->Play(chance.Fraction(0.1f, 1)), child.Do("key Escape");
            } else {
                child.Press(*CloseAnim::Instance->Close_Right, 2);
                child.Move({60, 660}, 2);
            }
            child.world->Play(chance.Fraction(0, 1));
            child.Release(place()), child.Release(place(), 2);
            child.world->Play(6);
            REQUIRE(Home() == home);
            CHECK(gameInputController::Instance->canInput);
        }
}
