#include "Actor.h"

namespace {
struct Lamp : Component, HandlesStates {
    void Bind(Binder& b) override { b("OnLight", &Lamp::OnLight); }
    static inline std::string next;                 // the machine that takes over when there is light
    void OnLight()
    {
        Actor::Write("light at " + std::to_string(Round(object->Get<Animator>()->Seconds() * 100)));
        if (next.empty()) return;
        object->Get<Animator>()->machine = std::exchange(next, {}).c_str();
        object->Hide(), object->Show();
    }
    void OnEnter(Animator&, const std::string& state) override { Actor::Write("+" + state); }
    void OnLeave(Animator&, const std::string& state) override { Actor::Write("-" + state); }
};

struct Room {
    Play play;
    Object& object = play.scene.AddChild("lamp");
    Object& bulb = object.AddChild("Bulb");
    Text& text = bulb.Add<Text>();
    Animator* lamp = nullptr;
    explicit Room(const char* machine = "Motions/Lamp")
    {
        object.Hide();
        object.Add<Lamp>(), lamp = &object.Add<Animator>();
        lamp->machine = machine;
        object.Show();
        play.world.Frame();
    }
    void Go(float seconds) { play.world.Play(seconds); }
};
}

TEST_CASE("a machine moves what it names, waits for what its ways want, and puts things back")
{
    Room room;
    CHECK(Actor::Heard() == "+off");
    room.Go(0.5f);
    CHECK(room.bulb.alpha == doctest::Approx(0.4f).epsilon(0.01));

    room.lamp->Fire("press");
    room.Go(0.1f);
    CHECK(room.lamp->State() == "off");             // without power
    room.lamp->Set("power", 3);
    room.play.world.Frame();
    CHECK(room.lamp->State() == "on");              // what was fired waited for it
    room.Go(0.3f);
    CHECK(Actor::Heard() == "-off, +on, light at 25");
    CHECK(room.text.text == "Hi");
    CHECK(room.object.scale.x == doctest::Approx(1.6f).epsilon(0.05));
    CHECK(room.object.scale.z == room.object.scale.x);

    room.Go(0.3f);                                  // its time is over: all goes back, within 0.2 s
    CHECK(room.lamp->State() == "off");
    CHECK(room.object.scale.x > 1.1f);
    room.Go(0.2f);
    CHECK(room.object.scale.x == 1);
    CHECK(room.text.text == "");
    room.Go(1);
    CHECK(Actor::Heard() == "-on, +off");           // what was fired is used up
}

TEST_CASE("what was fired can be taken back, and a switch stays")
{
    Room room;
    room.lamp->Set("power", 3);
    room.lamp->Fire("press"), room.lamp->TakeBack("press");
    room.Go(0.1f);
    CHECK(room.lamp->State() == "off");
    room.lamp->Set("IsWindy", 1);
    room.Go(0.1f);
    CHECK(!room.bulb.IsShown());
    CHECK(room.object.rotation.z == doctest::Approx(90).epsilon(0.2));
    Actor::Heard();
    room.Go(0.4f);
    CHECK(Actor::Heard() == "");                    // the same wind does not begin it anew
    CHECK(!room.text.IsEnabled());
    room.bulb.Show();                               // the machine has the last word
    room.Go(0.02f);
    CHECK(!room.bulb.IsShown());
    room.lamp->Set("IsWindy", 0);
    CHECK(room.lamp->State() == "spin");            // to the end of this round
    room.Go(0.4f);
    CHECK(room.lamp->State() == "off");
    CHECK(room.bulb.IsShown());
    CHECK(room.text.IsEnabled());
}

TEST_CASE("a state can be played from any point, and read at once")
{
    Room room;
    Actor::Heard();
    room.lamp->Play("on", 0.25f);
    room.lamp->Evaluate();
    CHECK(room.object.scale.x == 1.5f);
    CHECK(Actor::Heard() == "-off, +on");           // the light was before
    CHECK(room.lamp->LengthOf("on") == 0.5f);
    room.lamp->speed = 0;
    room.Go(1);
    CHECK(room.object.scale.x == 1.5f);
    room.lamp->speed = 1;
    room.lamp->Fire("Break");
    room.play.world.Frame();
    CHECK(room.lamp->State() == "off");
}

TEST_CASE("what a machine calls may change it for another, or for one that is not there")
{
    for (std::string next : {"Motions/Big", "Motions/None"}) {
        Room room;
        Lamp::next = next;
        room.lamp->Play("on");
        room.Go(0.5f);
        CHECK(room.lamp->State() == (next == "Motions/Big" ? "big" : ""));
        CHECK(Errors() != "");
    }
}

TEST_CASE("hidden and shown again it begins anew, and what code has moved stays where it is")
{
    Room room;
    room.lamp->Play("on");
    room.Go(0.4f);
    room.lamp->Fire("Break");
    room.object.Hide(), room.object.Show();
    room.play.world.Frame();
    CHECK(room.lamp->State() == "off");
    CHECK(room.object.scale.x == 1);
    room.object.scale = {3, 3, 3};
    room.lamp->Play("on");
    room.Go(0.4f);
    CHECK(room.object.scale.x < 2.4f);
    room.Go(0.5f);
    CHECK(room.object.scale.x == 3);
}

TEST_CASE("a mistake in a machine is told with its line, and the object stays as it is")
{
    static constexpr std::pair<const char*, const char*> mistakes[] = {
        {"Motions/None", "there is no machine 'Motions/None'"},
        {"Motions/Broken", "a machine: Motions/Broken.xml:3: there is no state 'onn'"}};
    for (auto& [machine, told] : mistakes) {
        Room room(machine);
        room.Go(0.2f);
        CHECK(Errors() == told);
        CHECK(room.lamp->State() == "");
    }
    {
        Room room("Motions/Big");
        room.Go(0.2f);
        CHECK(Errors() == "Animator on 'lamp': 'scale' wants numbers");
        CHECK(room.lamp->State() == "big");
    }
    Play play;
    auto& lamp = play.lion.Add<Animator>();
    lamp.machine = "Motions/Lamp";
    lamp.Disable(), lamp.Enable();
    play.world.Play(2);
    CHECK(Errors().starts_with("Animator on 'lion': there is no object 'Bulb' below 'lion', "));
    CHECK(Errors() == "");
    CHECK(lamp.State() == "off");                   // the rest goes on
}
