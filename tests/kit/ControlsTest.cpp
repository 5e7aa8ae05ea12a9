#include "Touching.h"
#include "kit/ui/field.h"
#include "kit/ui/scroll.h"

/// A window of 200 x 100 onto a content of another size, which hangs from its upper edge.
struct Scrolling : Touching {
    ScrollView& scroll = Add<ScrollView>(canvas, "view", {}, {200, 100});
    Object& content = scroll.object->AddChild("content");
    Scrolling(float height = 500)
    {
        content.size = {200, height}, content.anchor = {{0.5f, 1}, {0.5f, 1}}, content.pivot = {0.5f, 1};
        scroll.content = content;
    }
};

TEST_CASE("a finger moves the content, which glides on and comes back from beyond its ends")
{
    Scrolling s;
    CHECK(s.scroll.Place().y == 1);
    s.Press(s.At(0, -40));
    for (float y = -40; y <= 40; y += 10) s.Move(s.At(30, y));
    CHECK(s.content.position == Vec3{0, 80});                       // sideways it has no room
    s.Release(s.At(30, 40));
    s.play.world.Play(3);
    CHECK(s.content.position.y > 120);
    CHECK(s.scroll.velocity == Vec3{});

    s.scroll.SetPlace({Same, 0});
    CHECK(s.content.position == Vec3{0, 400});
    s.Press(s.At(0, -40));
    s.Move(s.At(0, 40));
    CHECK(s.content.position.y > 410);                              // gives way, more and more unwillingly
    CHECK(s.content.position.y < 450);
    s.Release(s.At(0, 40));
    s.play.world.Play(2);
    CHECK(s.content.position == Vec3{0, 400});
}

TEST_CASE("a content smaller than its view stands still")
{
    Scrolling s(60);
    CHECK(s.scroll.Place() == Vec3{});
    s.scroll.SetPlace({0.5f, 0.5f});
    Input::Scroll(s.At(0, 0), {0, -3});
    s.play.world.Play(1);
    CHECK(s.content.position == Vec3{});
}

TEST_CASE("a field takes what is typed, and has ended before another control is tapped")
{
    Touching t;
    auto& field = t.Add<InputField>(t.canvas, "field", {}, {200, 50});
    field.label = field.object->AddChild("label").Add<Text>();
    field.limit = 5;
    field.filter = [](const std::string&, char32_t letter) { return letter == U'x' ? 0 : letter; };
    auto changes = field.Changed.Subscribe([](std::string text) { Actor::Write(text); });
    auto end = field.Ended.Subscribe([](std::string text) { Actor::Write("end " + text); });
    auto press = [&](std::vector<const char*> keys) { for (auto key : keys) Input::Key(key, true), Input::Key(key, false), t.play.Frames(1); };

    t.Press(t.At(0, 0)), t.Release(t.At(0, 0));
    Input::Type("Zxoëy");
    t.play.Frames(1);
    CHECK(Actor::Heard() == "Z, Zo, Zoë, Zoëy");
    press({"Left", "Backspace", "Space", "Home", "Delete", "End"});
    CHECK(field.text == "oy");
    Input::Type("<b>1234");
    t.play.Frames(1);
    CHECK(field.text == "oy<b>");
    CHECK(field.label->Layout().letters.size() == 5);               // letters, not a tag
    Actor::Heard();

    auto click = t.Add<Button>(t.canvas, "button", {0, 200}, {100, 50}).Clicked.Subscribe([] { Actor::Write("click"); });
    t.Press(t.At(0, 200)), t.Release(t.At(0, 200));
    CHECK(Actor::Heard() == "end oy<b>, click");
    Input::Type("more");
    t.play.Frames(1);
    CHECK(field.text == "oy<b>");
}
