/*
 * Reports fingers and keys, runs frames and compares what the touched objects noted. Toucher and
 * Tapper write their events into a record that Actor::Heard() hands over and empties, so a bare
 * call to Heard() throws away what came before. Touching's Press, Move and Release take effect at
 * once, whereas reports made through Input wait until Frames() runs. Switches such as
 * Pointers::several and Camera::viewport are static, so the cases that change them put them back.
 */
#include "Touching.h"
#include "kit/draw/camera.h"
#include "kit/draw/order.h"

/// Notes each event of a finger.
struct Toucher : Actor, HandlesPress, HandlesTap, HandlesDrag, HandlesDrop {
    void OnPress(Pointer&) override { Note("press"); }
    void OnRelease(Pointer&) override { Note("up"); }
    void OnTap(Pointer&) override { Note("tap"); }
    // The sideways step cut to a whole number, so a drag straight up or down reads 'begin 0'.
    void OnDragBegin(Pointer& p) override { Note("begin " + std::to_string(int(p.step.x))); }
    void OnDrag(Pointer&) override { Note("drag"); }
    void OnDragEnd(Pointer&) override { Note("end"); }
    void OnDrop(Pointer& p) override { Note("drop of " + p.dragged->name); }
};
// Handles no drags, so one that begins on it goes to the nearest parent that does.
struct Tapper : Actor, HandlesPress, HandlesTap {
    void OnPress(Pointer&) override { Note("press"); }
    void OnRelease(Pointer&) override { Note("up"); }
    void OnTap(Pointer&) override { Note("tap"); }
};

TEST_CASE("a drag begins with the first pixel and ends after the drop")
{
    Touching t;
    t.Add<Toucher>(t.canvas, "basket", {200, 0}, {100, 100});
    auto& apple = t.Add<Toucher>(t.canvas, "apple", {}, {50, 50});
    t.Press(t.At(5, 0));
    CHECK(Actor::Heard() == "apple press");
    t.Move(t.At(6, 0));
    CHECK(Actor::Heard() == "apple begin 1, apple drag");
    apple.object->position = {200, 100};                            // it follows; the basket lies free
    t.Move(t.At(200, 0));
    t.Release(t.At(200, 0));
    // The order counts: up, then the drop on what lies under the finger, then the end. There is no
    // tap, as the finger comes up away from the apple.
    CHECK(Actor::Heard() == "apple drag, apple up, basket drop of apple, apple end");
}

TEST_CASE("a slipping finger on a tile still taps; a real swipe moves the strip")
{
    Touching t;
    auto& strip = t.Add<Toucher>(t.canvas, "strip", {}, {600, 200});
    t.Add<Tapper>(*strip.object, "tile", {}, {100, 100});
    t.Press(t.At(0, 0));
    // A drag that the pressed object does not handle itself needs a longer way before the parent
    // takes it: 9 pixels are still a slip, 11 are a swipe. In the case above, where one object
    // took both press and drag, 1 pixel was enough.
    t.Move(t.At(9, 0));
    t.Release(t.At(9, 0));
    CHECK(Actor::Heard() == "tile press, tile up, tile tap");

    t.Press(t.At(0, 0));
    t.Move(t.At(11, 0));
    t.Release(t.At(11, 0));
    // The tile gets its up without a tap before the strip begins, and the step of 11 covers the
    // whole way from the press. The strip lies under the finger, so it is dropped on itself.
    CHECK(Actor::Heard() == "tile press, tile up, strip begin 11, strip drag, strip drop of strip, strip end");
}

TEST_CASE("all that handles an event on the nearest object hears of it, but what is switched off")
{
    Touching t;
    auto& board = t.Add<Toucher>(t.canvas, "board", {}, {400, 400});
    Object& button = *t.Add<Button>(*board.object, "button", {}, {100, 100}).object;
    Ref<Tapper> feel = button.Add<Tapper>();
    t.Press(t.At(0, 0)), t.Release(t.At(0, 0));
    CHECK(Actor::Heard() == "button created, button enabled, button press, button up, button tap");
    feel->Disable();
    button.Get<Button>()->Disable();
    Actor::Heard();
    t.Press(t.At(0, 0)), t.Release(t.At(0, 0));
    CHECK(Actor::Heard() == "board press, board up, board tap");
}

TEST_CASE("what has just come has had its first frame when a finger hits it")
{
    struct Newcomer : Tapper { void AtFirstFrame() override { Note("first frame"); } };
    Touching t;
    t.play.Frames(1);
    Object& bird = t.canvas.AddChild("bird");
    bird.size = {50, 50};
    bird.Add<Image>();
    bird.Add<Newcomer>();
    Actor::Heard();
    t.Press(t.At(0, 0)), t.Release(t.At(0, 0));
    CHECK(Actor::Heard() == "bird first frame, bird press, bird up, bird tap");
}

TEST_CASE("every finger goes its own way, also when what it drags moves elsewhere in the tree")
{
    Touching t;
    auto &lion = t.Add<Toucher>(t.canvas, "lion", {-200, 0}, {50, 50}), &hare = t.Add<Toucher>(t.canvas, "hare", {200, 0}, {50, 50});
    auto both = [&](auto report, float away) { report(1, t.At(-200, away)), report(2, t.At(200, -away)), t.play.Frames(1); };
    both(Input::Press, 0);
    CHECK(Pointers::Touches().size() == 2);
    both(Input::Move, 2);
    CHECK(Actor::Heard() == "lion press, hare press, lion begin 0, lion drag, hare begin 0, hare drag");
    lion.object->MoveUnder(t.play.scene, Keep::World);
    hare.object->Destroy();
    t.play.Frames(1), Actor::Heard();
    // The lion hears on under its new parent; the hare's finger still moves, but nobody is left to
    // hear it.
    both(Input::Move, 4);
    both(Input::Release, 4);
    CHECK(Actor::Heard() == "lion drag, lion up, lion tap, lion end");

    Pointers::several = false;
    // The first finger touches nothing, yet while it is down the second is ignored, though it
    // lands on the lion's place.
    Input::Press(1, t.At(0, 0)), Input::Press(2, t.At(-200, 0)), t.play.Frames(1);
    Input::Release(2, t.At(-200, 0)), Input::Release(1, t.At(0, 0)), t.play.Frames(1);
    Pointers::several = true;
    CHECK(Actor::Heard() == "");
}

TEST_CASE("a finger that left while the game was in the background has neither tapped nor dropped anything")
{
    Touching t;
    t.Add<Toucher>(t.canvas, "apple", {}, {50, 50});
    t.Press(t.At(0, 0)), t.Move(t.At(5, 0));
    Actor::Heard();
    Input::LetGo();
    t.play.Frames(1);
    CHECK(Actor::Heard() == "apple up, apple end");
    t.play.Frames(1);
    CHECK(Pointers::Touches().empty());
}

TEST_CASE("when the end of a press got lost, it ends before the next one")
{
    Touching t;
    t.Add<Toucher>(t.canvas, "apple", {}, {50, 50});
    t.Press(t.At(0, 0)), t.Move(t.At(5, 0));
    Actor::Heard();
    t.Press(t.At(0, 0));
    CHECK(Actor::Heard() == "apple up, apple end, apple press");
    REQUIRE(Pointers::Touches().size() == 2);
    CHECK(Pointers::Touches()[1].began);
    t.Release(t.At(0, 0));
}

TEST_CASE("two quick taps within one frame are two")
{
    Touching t;
    t.Add<Tapper>(t.canvas, "drum", {}, {50, 50});
    for (auto report : {Input::Press, Input::Release, Input::Press}) report(1, t.At(0, 0));
    t.play.Frames(1);
    CHECK(Actor::Heard() == "drum press, drum up, drum tap, drum press");
    CHECK(Pointers::Touches().size() == 2);
    t.play.Frames(1);
    CHECK(Pointers::Touches().size() == 1);         // the second one is still there
    t.Release(t.At(0, 0));
}

TEST_CASE("what lies under a finger is known from front to back, seen or not")
{
    Touching t;
    auto add = [&](Object& parent, const char* name) -> Object& { return *t.Add<Actor>(parent, name, {}, {100, 100}).object; };
    auto under = [&] {
        std::string names;
        for (auto& object : Pointers::Under(t.At(40, 0))) names += object->name + ' ';
        return names;
    };
    Object &back = add(t.canvas, "back"), &group = add(t.canvas, "group"), &child = add(group, "child"), &front = add(t.canvas, "front");
    // A child lies in front of its parent, and a later sibling in front of an earlier one with all
    // it holds.
    CHECK(under() == "front child group back ");
    // Transparency does not keep a finger out; takesTaps and LetsTapsThrough do, the latter for
    // the group's child as well.
    group.alpha = 0, front.Get<Image>()->color.a = 0;
    CHECK(under() == "front child group back ");
    front.Get<Image>()->takesTaps = false;
    group.Add<LetsTapsThrough>();
    CHECK(under() == "back ");
    group.Get<LetsTapsThrough>()->Disable();
    // A higher layer brings back before the group despite the order in the tree.
    back.Add<Layer>().number = 1;
    child.position = {50, 0};
    // The group's right edge is at 50, the mask's at 50 - 20 = 30. The finger at 40 misses the
    // child, which the mask cuts off there, but still meets the group, whose own area is not cut.
    group.Add<Mask>().padding = {0, 0, 20, 0};      // nothing shows there
    CHECK(under() == "back group ");
}

TEST_CASE("with the events switched off nothing arrives, and a finger counts again after its next press")
{
    Touching t;
    t.Add<Toucher>(t.canvas, "apple", {}, {50, 50});
    t.Press(t.At(0, 0));
    t.Move(t.At(5, 0));
    Actor::Heard();
    Pointers::Enable(false);
    t.Move(t.At(9, 0));
    Pointers::Enable(true);
    // The finger has been down all along, but its press was before the switch, so its release
    // tells nothing.
    t.Release(t.At(9, 0));
    CHECK(Actor::Heard() == "");
    t.Press(t.At(0, 0));
    CHECK(Actor::Heard() == "apple press");
}

TEST_CASE("a tap may switch the events off: it was the last one to arrive")
{
    struct Closer : Component, HandlesTap { void OnTap(Pointer&) override { Pointers::Enable(false); } };
    Touching t;
    t.Add<Closer>(t.canvas, "door", {}, {50, 50});
    t.Press(t.At(0, 0));
    t.Release(t.At(0, 0));
    CHECK_FALSE(Pointers::IsEnabled());
    Pointers::Enable(true);
}

TEST_CASE("keys reach the selected control, and arrows lead to its neighbours")
{
    Touching t;
    auto& first = t.Add<Button>(t.canvas, "first", {}, {50, 50});
    auto& second = t.Add<Button>(t.canvas, "second", {100, 0}, {50, 50});
    int clicks = 0;
    auto counting = second.Clicked.Subscribe([&] { ++clicks; });
    first.right = second;
    t.Press(t.At(0, 0));
    CHECK(first.IsSelected());
    // Both keys fall into one frame, and the arrow works first, so Return clicks the second
    // button.
    Input::Key("Right", true);
    Input::Key("Return", true);
    t.play.Frames(1);
    CHECK(second.IsSelected());
    CHECK(clicks == 1);
    CHECK(Input::WentDown("Return"));
    t.play.Frames(1);
    CHECK(!Input::WentDown("Return"));
    CHECK(Input::IsDown("Return"));
    CHECK(Input::IsAnyDown());
    CHECK(!Input::WentAnyDown());
    Input::Key("Return", true);                     // still held: devices repeat it
    t.play.Frames(1);
    CHECK(!Input::WentDown("Return"));
    Input::Key("Return", false);

    auto press = [&] { Input::Key("Space", true), Input::Key("Space", false), t.play.Frames(1); };
    Selectable::followsKeys = false;
    press();
    Selectable::followsKeys = true;
    t.canvas.Add<Lock>();
    press();
    t.Press(t.At(100, 0)), t.Release(t.At(100, 0));
    CHECK(clicks == 1);
    t.canvas.Get<Lock>()->Disable();
    press();
    CHECK(clicks == 2);
}

TEST_CASE("a board turned away is hit where it shows")
{
    Touching t;
    auto& board = t.Add<Tapper>(t.canvas, "board", {}, {200, 200});
    auto isHit = [&](float x, float y) { return !Pointers::Under(t.At(x, y)).empty(); };
    CHECK(isHit(0, 90));
    board.object->rotation.x = 60;                  // it shows half as high
    // Half the height is now 100 * cos 60° = 50, so 45 is hit and 55 is not.
    CHECK(isHit(90, 45));
    CHECK(!isHit(0, 55));
    board.object->rotation.x = 90;
    CHECK(!isHit(0, 0));
    CHECK(!isHit(0, 200));
}

TEST_CASE("the canvas fills the view, whatever its shape, and shares its space with the world")
{
    struct Case { int width, height; float reference, match; Vec3 size; };
    // Match 1 keeps the reference height, match 0 a width of 1136. 0.5 takes the geometric mean of
    // both scales: 1136 / 1136 = 1 and 1280 / 640 = 2 give 1.414, and so 803.27 by 905.1.
    const Case cases[] = {{1280, 720, 640, 1, {1137.7778f, 640}}, {1024, 768, 800, 1, {1066.6667f, 800}},
        {2400, 1080, 640, 0, {1136, 511.2f}}, {1136, 1280, 640, 0.5f, {803.27f, 905.1f}}};
    Touching t;
    auto& canvas = *t.canvas.Get<Canvas>();
    for (auto& c : cases) {
        Screen::Resize(c.width, c.height);
        canvas.SetHeight(c.reference), canvas.SetMatch(c.match);
        CHECK((t.canvas.size - c.size).Length() < 0.1f);
        CHECK(Camera::ToScreen(t.canvas.Corners()[2]) == Vec3{float(c.width), float(c.height)});
        CHECK(t.canvas.scale.y * t.canvas.size.y == doctest::Approx(10));
        // The screen counts from the lower left corner and the canvas from its middle, so this
        // place is minus half the size.
        Pointer finger{.place = {0, 0}};
        CHECK((finger.In(t.canvas) + t.canvas.size * 0.5f).Length() < 0.01f);
    }
    auto& within = t.canvas.AddChild("within").Add<Canvas>();
    // The inner canvas keeps its own 400 units of height over the same area, whatever the outer
    // one is set to.
    within.SetHeight(400), canvas.SetHeight(900), t.play.Frames(1);
    CHECK(within.object->size.y == doctest::Approx(400));
    CHECK((within.object->Corners()[2] - t.canvas.Corners()[2]).Length() < 0.001f);
    within.object->DestroyNow(), canvas.SetHeight(640);
    // The screen is still 1136 x 1280 from the last case, so the view is 1136 x 640 and starts at
    // 0.25 * 1280 = 320: y 330 is inside and 300 outside.
    Camera::viewport = {0, 0.25f, 1, 0.5f};         // the rest stays dark
    canvas.SetMatch(1), t.play.Frames(1);
    CHECK(t.canvas.size.x == doctest::Approx(1136));
    t.canvas.Add<Image>();
    CHECK(Pointers::Under({568, 330}).size() == 1);
    CHECK(Pointers::Under({568, 300}).empty());
    Camera::viewport = {0, 0, 1, 1};
}
