#include "Actor.h"
#include "kit/physics/physics.h"

namespace {
struct Goal : Component, HandlesContact {
    void OnMeet(Object& other) override { Actor::Write(other.name + " comes"); }
    void OnPart(Object& other) override { Actor::Write(other.name + " goes"); }
};

struct Ground {
    Play play;
    Object& ball = Make("ball", {0, 2});
    Body& body = ball.Add<Body>();
    Ground() { ball.size = {1, 1}, ball.Add<RoundSolid>(); }
    Object& Make(const char* name, Vec3 place)
    {
        Object& made = play.scene.AddChild(name);
        made.position = place;
        return made;
    }
};
}

TEST_CASE("a ball rolls down a slope and over its edge, into a trigger and out of it")
{
    Ground ground;
    Object& slope = ground.Make("slope", {});
    slope.Hide(), slope.Add<EdgeSolid>().points = {{-2, 1}, {3, 0}}, slope.Show();
    Object& goal = ground.Make("goal", {5, -2});
    goal.size = {3, 3};
    goal.Hide(), goal.Add<BoxSolid>().isTrigger = true, goal.Add<Goal>(), goal.Show();
    Actor::Heard();
    ground.play.world.Play(1);
    CHECK(ground.ball.position.y < 1.6f);
    CHECK(ground.ball.position.y > 0.4f);           // on the slope
    ground.play.world.Play(6);
    CHECK(Actor::Heard() == "ball comes, ball goes");
    CHECK(ground.ball.rotation.z < -90);            // it rolled
}

TEST_CASE("who is hidden or moved away has left")
{
    Ground ground;
    ground.body.gravity = 0;
    Object& goal = ground.Make("goal", {0, 2});
    goal.size = {3, 3};
    goal.Hide(), goal.Add<BoxSolid>().isTrigger = true, goal.Add<Goal>(), goal.Show();
    Actor::Heard();
    ground.play.world.Play(0.1f);
    CHECK(Actor::Heard() == "ball comes");
    ground.ball.Hide();
    ground.play.world.Play(0.1f);
    CHECK(Actor::Heard() == "ball goes");
    ground.ball.Show();
    ground.play.world.Play(0.1f);
    CHECK(Actor::Heard() == "ball comes");
    ground.ball.position = {20, 2};
    ground.play.world.Play(0.1f);
    CHECK(Actor::Heard() == "ball goes");
}

TEST_CASE("a car drives on its wheel; rays and points find what is solid")
{
    Ground ground;
    Object& floor = ground.Make("floor", {0, 0});
    floor.size = {100, 1};
    floor.Hide(), floor.Add<BoxSolid>(), floor.Show();
    Object& car = ground.Make("car", {0, 3});
    car.Hide(), car.size = {1, 0.5f};
    auto& carBody = car.Add<Body>();
    carBody.keepsTurn = true;
    car.Add<BoxSolid>(), car.Show();
    auto& wheel = ground.ball.Add<WheelJoint>();
    wheel.other = &carBody, wheel.drive = -360, wheel.strength = 20;
    ground.play.world.Play(3);
    CHECK(car.position.x > 2);
    CHECK(ground.ball.position.x == doctest::Approx(car.position.x).epsilon(0.1));

    auto hit = Physics::Ray({-30, 5}, {-30, -5});
    CHECK(hit.object->name == "floor");
    CHECK(hit.place.y == doctest::Approx(0.5f).epsilon(0.05));
    CHECK(Physics::At({-30, 0}).size() == 1);
    CHECK(Physics::At({-30, 3}).empty());
}
