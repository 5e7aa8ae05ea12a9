#include "Touching.h"

/// Notes each event of a finger.
struct Toucher : Actor, HandlesPress, HandlesTap, HandlesDrag, HandlesDrop {
    void OnPress(Pointer&) override { Note("press"); }
    void OnRelease(Pointer&) override { Note("up"); }
    void OnTap(Pointer&) override { Note("tap"); }
    void OnDragBegin(Pointer& p) override { Note("begin " + std::to_string(int(p.step.x))); }
    void OnDrag(Pointer&) override { Note("drag"); }
    void OnDragEnd(Pointer&) override { Note("end"); }
    void OnDrop(Pointer& p) override { Note("drop of " + p.dragged->name); }
};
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
    CHECK(Actor::Heard() == "apple drag, apple up, basket drop of apple, apple end");
}

TEST_CASE("a slipping finger on a tile still taps; a real swipe moves the strip")
{
    Touching t;
    auto& strip = t.Add<Toucher>(t.canvas, "strip", {}, {600, 200});
    t.Add<Tapper>(*strip.object, "tile", {}, {100, 100});
    t.Press(t.At(0, 0));
    t.Move(t.At(9, 0));
    t.Release(t.At(9, 0));
    CHECK(Actor::Heard() == "tile press, tile up, tile tap");

    t.Press(t.At(0, 0));
    t.Move(t.At(11, 0));
    t.Release(t.At(11, 0));
    CHECK(Actor::Heard() == "tile press, tile up, strip begin 11, strip drag, strip drop of strip, strip end");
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
    Input::Key("Right", true);
    Input::Key("Return", true);
    t.play.Frames(1);
    CHECK(second.IsSelected());
    CHECK(clicks == 1);
    CHECK(Input::WentDown("Return"));
    t.play.Frames(1);
    CHECK(!Input::WentDown("Return"));
    CHECK(Input::IsDown("Return"));
}

TEST_CASE("a board turned away is hit where it shows")
{
    Touching t;
    auto& board = t.Add<Tapper>(t.canvas, "board", {}, {200, 200});
    auto isHit = [&](float x, float y) { return !Pointers::Under(t.At(x, y)).empty(); };
    CHECK(isHit(0, 90));
    board.object->rotation.x = 60;                  // it shows half as high
    CHECK(isHit(90, 45));
    CHECK(!isHit(0, 55));
    board.object->rotation.x = 90;
    CHECK(!isHit(0, 0));
    CHECK(!isHit(0, 200));
}
