#include "Actor.h"

namespace {
struct Lamp : Component {
    void Bind(Binder& b) override { b("OnLight", &Lamp::OnLight); }
    void OnLight() { Actor::Write("light at " + std::to_string(Round(float(Clock::Now()) * 100))); }
};
}

TEST_CASE("a machine moves what it names, listens for its triggers, and calls at the right moment")
{
    Play play;
    Object& object = play.scene.AddChild("lamp");
    Object& bulb = object.AddChild("Bulb");
    auto& text = bulb.Add<Text>();
    object.Add<Lamp>();
    object.Hide();
    auto& lamp = object.Add<Animator>();
    lamp.machine = "Motions/Lamp";
    object.Show();
    play.world.Play(0.5f);
    CHECK(lamp.State() == "off");
    CHECK(bulb.alpha == doctest::Approx(0.4f).epsilon(0.02));

    lamp.Fire("Press");
    play.world.Frame();
    CHECK(lamp.State() == "off");                   // without power
    lamp.Set("power", 3);
    play.world.Frame();
    CHECK(lamp.State() == "on");
    double start = Clock::Now();
    Actor::Heard();
    play.world.Play(0.4f);
    CHECK(Actor::Heard() == "light at " + std::to_string(Round(float(start + 0.25) * 100)));
    CHECK(text.text == "Hi");
    CHECK(object.position.y > 5);
    play.world.Play(0.2f);
    CHECK(lamp.State() == "off");
    play.world.Play(1);
    CHECK(lamp.State() == "off");                   // the trigger was used up
    CHECK(lamp.LengthOf("on") == 0.5f);
    lamp.Play("on", 0.25f);
    lamp.Fire("Break");
    play.world.Frame();
    CHECK(lamp.State() == "off");
}

TEST_CASE("a machine that is missing or asks for what is not there is told once, and the object stays as it is")
{
    Play play;
    auto& missing = play.lion.Add<Animator>();
    missing.machine = "Motions/None";
    missing.Disable(), missing.Enable();
    play.world.Play(0.1f);
    CHECK(Errors() == "there is no 'Motions/None' in the game");
    missing.machine = "Motions/Lamp";
    missing.Disable(), missing.Enable();
    play.world.Play(0.1f);
    CHECK(Errors().find("there is no object 'Bulb' below 'lion'") != std::string::npos);
}
