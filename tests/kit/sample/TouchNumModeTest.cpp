#include "../Actor.h"
#include "Services.h"
#include "TouchNumMode.h"
#include <set>

/// A mode on a stage of its own, played by an attentive child.
struct Playing {
    NoOtherErrors atEnd;
    World world;
    InputGate& gate = world.Scene().Add<InputGate>();
    Object& closeBar = world.Scene().AddChild("GameplayClose");
    TouchNumMode& mode = *Create("UIPrefeb/Mode/TouchNumberMode", world.Scene()).Get<TouchNumMode>();

    Playing() { Journal::entries.clear(); closeBar.Add<Animator>(); world.Frame(); }

    void Tap(int number)
    {
        for (int i = 0; i < 4; ++i) {
            auto name = std::to_string(i + 1);
            auto balloon = mode.object->Find("MainTouchNumber/TouchImage/Holder" + name + "/Balloon" + name);
            if (balloon->Get<Text>("NumberText")->text == std::to_string(number)) return balloon->Get<Button>()->Click();
        }
        FAIL("no balloon carries " << number);
    }
    void PressNext() { closeBar.Get<Animator>()->Run(mode.OnNextButtonClick()); }

    static double TimeOf(const std::string& what)
    {
        for (auto& e : Journal::entries) if (e.what == what) return e.time;
        return -1;
    }
};

TEST_CASE("twenty items ask every number once")
{
    Playing play;
    std::set<int> asked, named;
    auto listening = TouchNumMode::Answered.Subscribe([&](int number) { named.insert(number); });

    for (int item = 0; item < 20; ++item) {
        auto numbers = play.mode.Numbers();
        CHECK(std::set(numbers.begin(), numbers.end()).size() == 4);
        CHECK(std::is_sorted(numbers.begin(), numbers.end()));
        CHECK((numbers.front() >= 10 || numbers.back() <= 9));

        asked.insert(play.mode.Target());
        play.Tap(play.mode.Target());
        play.world.Play(40);
        play.PressNext();
        play.world.Play(3);
    }
    CHECK(asked.size() == 20);
    CHECK(named == asked);
}

TEST_CASE("the answer keeps its times")
{
    Playing play;
    double tap = Clock::Now();
    play.Tap(play.mode.Target());
    play.world.Play(12);

    CHECK(play.TimeOf("play right") == tap);
    CHECK(play.TimeOf("play grow") - tap == doctest::Approx(1.0).epsilon(0.04));
    CHECK(play.TimeOf("play fit") - tap == doctest::Approx(2.7).epsilon(0.02));
    CHECK(play.TimeOf("say 1") - tap == doctest::Approx(6.98).epsilon(0.02));
}

TEST_CASE("a wrong tap keeps the question and closes the gate for 0.7 s")
{
    Playing play;
    int wrong = play.mode.Numbers()[play.mode.Numbers()[0] == play.mode.Target()];
    play.Tap(wrong);
    play.Tap(play.mode.Target());
    CHECK(play.TimeOf("play right") == -1);

    play.world.Play(0.75f);
    play.Tap(play.mode.Target());
    CHECK(play.TimeOf("play right") > 0);
}

TEST_CASE("closing the mode during the count ends everything it started")
{
    Playing play;
    play.Tap(play.mode.Target());
    play.world.Play(7.2f);
    play.PressNext();                       // runs on the close bar, and needs the mode
    play.mode.object->Destroy();
    play.closeBar.Destroy();
    play.world.Frame();
    CHECK(!TouchNumMode::instance);
    auto heard = Journal::entries.size();
    play.world.Play(30);
    CHECK(Journal::entries.size() == heard);
}
