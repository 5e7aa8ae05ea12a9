/*
 * Builds small worlds of solids, bodies and joints, lets them run for some seconds, and compares
 * places, angles and what was heard. Ground makes the things; its goals are triggers that write
 * who comes and goes into the record that Actor::Heard() hands over. World time moves in Go() and
 * Frame(), so a change made in between shows its effect after the next of these, while the ray and
 * point queries at the end see a moved object at once.
 */
#include "Actor.h"
#include "kit/physics/physics.h"

namespace {
struct Goal : Component, HandlesContact {
    void OnMeet(Object& other) override { Actor::Write(other.name + " comes"); }
    void OnPart(Object& other) override { Actor::Write(other.name + " goes"); }
};

struct Ground {
    Play play;
    Object& Make(const char* name, Vec3 place, Vec3 size = {})
    {
        Object& made = play.scene.AddChild(name);
        made.position = place, made.size = size;
        return made;
    }
    Object& MakeBall(const char* name, Vec3 place)
    {
        Object& ball = Make(name, place, {1, 1});
        ball.Add<RoundSolid>(), ball.Add<Body>();
        return ball;
    }
    Object& MakeGoal(Vec3 place)
    {
        Object& goal = Make("goal", place, {3, 3});
        goal.Add<BoxSolid>().isTrigger = true, goal.Add<Goal>();
        return goal;
    }
    void Go(float seconds) { play.world.Play(seconds); }
};
}

TEST_CASE("a ball rolls down a slope and over its edge, into a trigger and out of it")
{
    Ground ground;
    Object& ball = ground.MakeBall("ball", {0, 2});
    ground.Make("slope", {}).Add<EdgeSolid>().points = {{-2, 1}, {3, 0}};
    ground.MakeGoal({5, -2});
    ground.Go(1);
    // At x = 0 the slope is 0.6 high, so a ball of radius 0.5 lying there has its centre near 1.1.
    // The two bounds rule out one that still hangs near its start at 2 and one that fell through.
    CHECK(ball.position.y < 1.6f);
    CHECK(ball.position.y > 0.4f);                  // on the slope
    ground.Go(6);
    CHECK(Actor::Heard() == "ball comes, ball goes");
    // Rolling to the right turns clockwise, which counts as negative degrees.
    CHECK(ball.rotation.z < -90);                   // it rolled
}

TEST_CASE("who is hidden or moved away has left, and a trigger that moves along tells nothing new")
{
    Ground ground;
    Object& ball = ground.MakeBall("ball", {0, 2});
    ball.Get<Body>()->gravity = 0;
    Object& goal = ground.MakeGoal({0, 2});
    // The order matters: each change starts from the state the one before it left. Empty text
    // stands for no call at all, as when the goal shifts by 0.5, grows and turns with the ball
    // still inside.
    struct { std::function<void()> change; const char* heard; } story[] = {
        {[] {}, "ball comes"},
        {[&] { ball.Hide(); }, "ball goes"},
        {[&] { ball.Show(); }, "ball comes"},
        {[&] { ball.position = {20, 2}; }, "ball goes"},
        {[&] { goal.position = {20, 2}; }, "ball comes"},
        {[&] { goal.position = {20.5f, 2}, goal.scale = {1.2f, 1.2f, 1}, goal.rotation.z = 20; }, ""},
        {[&] { goal.Get<BoxSolid>()->offset = {9, 0}; }, "ball goes"},
        {[&] { goal.Get<BoxSolid>()->offset = {}; }, "ball comes"},
        {[&] { goal.Get<BoxSolid>()->Disable(); }, "ball goes"},
        {[&] { goal.Get<BoxSolid>()->Enable(); }, "ball comes"}};
    for (auto& [change, heard] : story) {
        change();
        ground.Go(0.1f);
        CHECK(Actor::Heard() == std::string(heard));
    }
}

TEST_CASE("things moved by code alone meet each other, and push what falls")
{
    Ground ground;
    Object& sticker = ground.MakeBall("sticker", {-4, 0});
    sticker.Get<Body>()->kind = Body::Kind::Moved;
    Object& stone = ground.MakeBall("stone", {-2, 0});
    stone.Get<Body>()->gravity = 0;
    ground.MakeGoal({8, 0});
    Move(&sticker, {8, 0}, 2).By(Linear);
    ground.Go(2.1f);
    CHECK(sticker.position == Vec3{8, 0});
    CHECK(stone.position.x > 8.5f);
    // The stone is pushed through the goal first and may have written its own lines, so just the
    // end is compared.
    CHECK(Actor::Heard().ends_with("sticker comes"));
}

TEST_CASE("a car drives on its wheels, also when it was hidden on the way")
{
    Ground ground;
    ground.Make("floor", {0, 0}, {200, 1}).Add<BoxSolid>();
    Object& car = ground.Make("car", {0, 1.6f}, {3, 0.6f});
    car.Add<BoxSolid>(), car.Add<Body>();
    std::vector<Object*> wheels;
    for (float side : {-1.2f, 1.2f}) {
        Object& wheel = ground.MakeBall("wheel", {side, 1.1f});
        auto& joint = wheel.Add<WheelJoint>();
        // A negative drive turns the wheels clockwise and so takes the car towards greater x.
        joint.other = car.Get<Body>(), joint.drive = -360, joint.strength = 20;
        wheels.push_back(&wheel);
    }
    for (int round = 0; round < 2; ++round) {
        float from = car.position.x;
        ground.Go(3);
        CHECK(car.position.x > from + 4);
        CHECK(std::abs(car.rotation.z) < 10);
        CHECK(wheels[1]->position.x - wheels[0]->position.x == doctest::Approx(2.4f).epsilon(0.05));
        // The wheels are children of the scene, not of the car, and stay shown while it is hidden.
        // The second round shows that the joints hold and drive again.
        car.Hide(), ground.Go(0.04f), car.Show();
    }
    // strength stays at 20, so a drive of 0 brakes the wheels instead of letting them roll.
    for (auto* wheel : wheels) wheel->Get<WheelJoint>()->drive = 0;
    ground.Go(3);
    CHECK(car.Get<Body>()->Speed().Length() < 0.3f);
}

TEST_CASE("a car that was led by hand rolls on calmly when it is let go")
{
    Ground ground;
    ground.Make("floor", {0, 0}, {200, 1}).Add<BoxSolid>();
    Object& car = ground.Make("car", {0, 1.6f}, {3, 0.6f});
    car.Add<BoxSolid>(), car.Add<Body>();
    std::vector<Object*> parts{&car};
    for (float side : {-1.2f, 1.2f}) {
        Object& wheel = ground.MakeBall("wheel", {side, 1});
        wheel.Add<WheelJoint>().other = car.Get<Body>();
        parts.push_back(&wheel);
    }
    ground.Go(0.5f);
    for (auto* part : parts) part->Get<Body>()->kind = Body::Kind::Moved;
    for (int frame = 0; frame < 20; ++frame) {
        for (auto* part : parts) part->position.x += 0.1f;
        ground.play.world.Frame();
    }
    parts[1]->position.y += 0.05f;                          // one wheel a little high
    // A frame is 1/60 s, so 0.1 a frame is a speed of 6: the bodies go on as fast as they were
    // led, and what could tilt the car is the raised wheel.
    for (auto* part : parts) part->Get<Body>()->kind = Body::Kind::Falls, part->Get<Body>()->SetSpeed({6});
    // Checked in each frame, as a jolt could be over by the end.
    for (int frame = 0; frame < 30; ++frame) {
        ground.play.world.Frame();
        CHECK(std::abs(car.rotation.z) < 5);
    }
}

TEST_CASE("what moves at an even speed is shown so, whatever the frames")
{
    Ground ground;
    Object& ball = ground.MakeBall("ball", {});
    ground.play.world.Frame();
    ball.Get<Body>()->gravity = 0;
    ball.Get<Body>()->SetSpeed({6, 0});
    ground.Go(0.2f);
    for (int i = 0; i < 30; ++i) {
        float before = ball.position.x;
        ground.play.world.Frame();
        // 6 / 60 = 0.1. The tolerance is about 0.011, so a frame that showed no movement, or two
        // steps at once, would fail.
        CHECK(ball.position.x - before == doctest::Approx(0.1f).epsilon(0.01));
    }
}

TEST_CASE("a spring lets its weight hang, and can be made shorter")
{
    Ground ground;
    Object& hook = ground.MakeBall("hook", {0, 5});
    hook.Get<Body>()->kind = Body::Kind::Moved;
    Object& weight = ground.MakeBall("weight", {0, 2});
    auto& spring = weight.Add<SpringJoint>();
    spring.other = hook.Get<Body>(), spring.damping = 1;
    ground.Go(3);
    float low = weight.position.y;
    CHECK(low < 2);
    CHECK(low > 1.5f);
    spring.length = 1;
    ground.Go(3);
    // No length was set at first, and the weight hung a little below its start, 3 under the hook:
    // the spring had taken that distance. With length 1 it hangs 3 - 1 = 2 higher, with the same
    // sag.
    CHECK(weight.position.y == doctest::Approx(low + 2).epsilon(0.02));
}

TEST_CASE("what is nowhere, or holds on to itself, does not stop the others")
{
    Ground ground;
    ground.Make("floor", {0, 0}, {100, 1}).Add<BoxSolid>();
    Object &lost = ground.MakeBall("lost", {0, 3}), &odd = ground.MakeBall("odd", {4, 3}), &ball = ground.MakeBall("ball", {8, 3});
    odd.Add<SpringJoint>().other = odd.Get<Body>();
    ground.Go(0.1f);
    lost.position.x = NAN;
    odd.size = {NAN, 1}, odd.Get<Body>()->SetSpeed({INFINITY, 0});
    ground.Go(2);
    // The floor's top is at 0.5 and the ball's radius is 0.5, so it rests at 1.
    CHECK(ball.position.y == doctest::Approx(1).epsilon(0.05));
    lost.position = {0, 3};
    ground.Go(2);
    CHECK(lost.position.y == doctest::Approx(1).epsilon(0.05));
}

TEST_CASE("rays and points find what is solid, the front one first")
{
    Ground ground;
    Object& floor = ground.Make("floor", {0, 0}, {100, 1});
    floor.Add<BoxSolid>();
    Object& runner = ground.Make("runner", {-30, 2}, {1, 1});
    runner.Add<BoxSolid>();
    ground.Make("flat", {-30, 0}).Add<BoxSolid>();  // without a size
    CHECK(Physics::Ray({-30, 5}, {-30, -5}).object->name == "runner");
    // The third argument is left out of the search, so the ray goes on to the floor.
    auto hit = Physics::Ray({-30, 5}, {-30, -5}, &runner);
    CHECK(hit.object->name == "floor");
    CHECK(hit.place.y == doctest::Approx(0.5f).epsilon(0.05));
    runner.position.y = 0;                          // seen at once
    auto found = Physics::At({-30, 0});
    REQUIRE(found.size() == 2);
    CHECK(found[0]->name == "runner");
    CHECK(Physics::At({-30, 3}).empty());
}
