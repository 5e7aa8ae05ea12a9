#include "Garden.h"
#include "game/frame/BgmusicChange.h"
#include "game/frame/gameInputController.h"
#include "kit/draw/particles.h"

/// Where all parts of a toy are, and which of them show.
static std::string LookOf(Object& toy)
{
    std::string look;
    for (auto& part : toy.Tree(Among::All)) {
        if (part->name.starts_with("Rope") || part->Get<Particles>()) continue;       // balloons sway, and nobody sees where notes come from
        Vec3 p = part->position, s = part->scale;
        look += part->name + ' ';
        if (!part->IsActive()) continue;
        for (float number : {p.x, p.y, s.x, s.y, part->rotation.z}) look += std::to_string(int(std::lround(number * 10))) + ' ';
    }
    return look;
}

TEST_CASE("each toy plays with both friends, lets go of them at any time, and is as before then")
{
    InTheGarden child;
    for (std::string toy : {"Bench", "Carpet", "FootBall", "Horse", "BallonStand", "Tube", "MaskStand", "Car", "Trampoline", "Piano", "Table", "WoobleToy", "Plane",
        "SwingTree", "Slide", "SkateRamp"}) {
        CAPTURE(toy);
        child.Shows(toy);
        auto look = LookOf(*child.Toy(toy).object);
        for (std::string who : {"Pombo", "Zuli"}) {
            CAPTURE(who);
            for (float seconds : {0.2f, 1.0f, 4.0f, 7.5f, 90.0f}) {
                CAPTURE(seconds);
                child.Puts(who, toy);
                CHECK(!child.Toy(toy).IsactivityFree());
                child.world->Play(seconds);
                if (child.Friend(who).toy) child.Lifts(who), child.Friend(who).StandOn(*child.Toy(toy).object->Parent());
                CHECK(child.Rests(who));
                child.world->Play(16);
                CHECK(child.Toy(toy).IsactivityFree());
                CHECK(LookOf(*child.Toy(toy).object) == look);
            }
        }
    }
}

TEST_CASE("both friends play side by side, and neither's end disturbs the other")
{
    struct Pair { const char *his, *hers; };
    static constexpr Pair pairs[] = {{"Piano", "Table"}, {"Table", "Piano"}, {"BallonStand", "Tube"},
        {"Trampoline", "WoobleToy"}, {"Horse", "SwingTree"}, {"MaskStand", "Plane"}};
    InTheGarden child;
    for (auto [his, hers] : pairs) {
        CAPTURE(his);
        child.Shows(his);
        child.Puts("Pombo", his), child.world->Play(0.5f);
        child.Puts("Zuli", hers), child.world->Play(2);
        child.Lifts("Zuli"), child.Friend("Zuli").StandOn(*child.Toy(hers).object->Parent()), child.world->Play(0.5f);
        CHECK(child.Friend("Pombo").toy.Get() == &child.Toy(his));
        child.Puts("Zuli", hers), child.world->Play(60);
        for (auto who : {"Pombo", "Zuli"}) CHECK(child.Rests(who));
        CHECK(BgmusicChange::BgSource->clip.name == "Pombo_Garden_BG_MUSIC");
    }
}

TEST_CASE("the balloons belong to the child once the first has popped, and come again")
{
    InTheGarden child;
    child.Shows("BallonStand");
    child.Do("tap balloon_pink"), child.world->Play(0.5f);
    CHECK(child.Sees("balloon_pink"));

    child.Puts("Pombo", "BallonStand"), child.world->Play(4);
    CHECK(!child.Sees("balloon_red"));
    for (std::string colour : {"pink", "purple", "blue", "yellow", "green"}) child.Do("tap balloon_" + colour), child.world->Play(0.3f);
    CHECK(!child.Sees("balloon_green"));
    child.world->Play(4);
    CHECK(child.Rests("Pombo"));
    CHECK(!child.Toy("BallonStand").IsactivityFree());
    child.world->Play(9);
    CHECK(child.Sees("balloon_red"));
    CHECK(child.Toy("BallonStand").IsactivityFree());
}

TEST_CASE("balloons that the child leaves alone pop by themselves")
{
    InTheGarden child;
    child.Puts("Zuli", "BallonStand"), child.world->Play(8);
    CHECK(child.Sees("balloon_pink"));
    for (int i = 0; i < 20 && child.Sees("balloon_green"); ++i) child.world->Play(1);
    CHECK(!child.Sees("balloon_pink"));
    child.world->Play(4);
    CHECK(child.Rests("Zuli"));
}

TEST_CASE("the car takes its driver to the far end of the garden, and stays in view")
{
    InTheGarden child;
    child.Shows("Car");
    child.Puts("Pombo", "Car");
    float highest = 0;
    for (int i = 0; i < 9; ++i) {
        child.world->Play(1);
        float place = child.Meadow().PlaceOf(*child.Toy("Car").object).x;
        CHECK(child.Meadow().IsInView(place, -170));
        CHECK(place >= highest);
        highest = place;
    }
    CHECK(highest > 5000);
    child.world->Play(5);
    CHECK(child.Rests("Pombo"));
    CHECK(child.Toy("Car").object->position.x == 1230);
    CHECK(std::abs(child.Friend("Pombo").object->position.x - 5300) > 300);        // the drawing board is free
    CHECK(gameInputController::Instance->canInput);
}

TEST_CASE("the cow comes first, then pig and duck in any order, and the cow again")
{
    InTheGarden child;
    auto worn = [&](const std::string& who) {
        child.Puts(who, "MaskStand"), child.world->Play(1.5f);
        std::string seen;
        for (auto mask : {"Cow", "Pig", "Ducky"})
            if (child.garden->FindNamed(mask)->Get<HangsOn>()->IsEnabled()) seen += mask;
        child.Lifts(who), child.world->Play(1);
        return seen;
    };
    CHECK(worn("Pombo") == "Cow");
    auto second = worn("Zuli"), third = worn("Pombo");
    CHECK((second + third == "PigDucky" || second + third == "DuckyPig"));
    CHECK(worn("Zuli") == "Cow");
}

TEST_CASE("a finger drops both friends onto every toy, and lifts them off in the middle of its scene")
{
    for (std::string who : {"Pombo", "Zuli"}) {
        InTheGarden child;
        auto& him = child.Friend(who);
        for (auto& toy : child.garden->FindAll<GardenStateInfo>()) {
            CAPTURE(who);
            CAPTURE(toy->object->name);
            child.Shows(who);
            child.Do("press 1 " + child.Tummy(who)), child.Do("move 1 640 200 0.2");
            REQUIRE(him.IsCharacterDragging());
            child.Meadow().ScrollBy(child.Meadow().PlaceOf(*toy->object).x - 500 + child.Meadow().Content->position.x);
            child.Do("move 1 " + child.At(*toy->object, {0, toy->object->size.y * 0.6f}) + " 0.3"), child.Do("release 1");
            child.world->Play(2);
            CHECK(him.toy.Get() == toy.Get());

            if (gameInputController::Instance->canInput && him.CharcterSkeleton->takesTaps) {   // not out of a driving car, nor off the swing
                child.Do("press 1 " + child.Tummy(who)), child.Do("move 1 1000 300 0.3");
                CHECK(him.IsCharacterDragging());
                CHECK(!him.toy);
                child.Do("release 1"), child.world->Play(2);
            }
            CHECK(child.ComesToRest(who));
            child.world->Play(2);                                                               // until the car is back
        }
    }
}
