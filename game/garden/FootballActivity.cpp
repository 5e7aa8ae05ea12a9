#include "game/garden/GardenStateInfo.h"

/// He keeps the ball up with his foot, and then he kicks it away.
class FootballActivity : public GardenStateInfo {
    void Bind(Binder& b) override { b("ball", ball)("shadow", shadow); }

    Routine Play() override
    {
        co_await Do("Toy_Garden/Po_Football_Kick");
        co_await JumpOff(_character->characterName == CharacterName::Pombo ? 100 : 200);      // not onto the ball
    }

    void WhenHappens(const std::string& event) override
    {
        static constexpr Vec3 foot{-6, 24}, away{760, 330};
        if (event == "Ball_Bounce") Fly(foot, 110, 0.65f);
        if (event == "Ball_Kick") Fly(away, 120, 0.9f), Scale(ball, {0.4f, 0.4f, 1}, 0.9f).Then([this] { ball->Hide(); });
        GardenStateInfo::WhenHappens(event);
    }

    void Fly(Vec3 to, float high, float seconds)
    {
        StopTweens(ball);
        Vec3 from = ball->position;
        Animate(ball, 0, 1, seconds, [this, from, to, high](float way) {
            ball->position = from + (to - from) * way + Vec3{0, 4 * high * way * (1 - way)};
            ball->rotation.z = -300 * way;
            float height = ball->position.y;
            shadow->position.x = ball->position.x;
            shadow->alpha = std::clamp(1 - height / 260, 0.0f, 1.0f);
        }).By(Linear);
    }

    void Reset() override
    {
        StopTweens(ball);
        ball->position = ball->rotation = shadow->position = {};
        shadow->alpha = 1;
        ReSpawnObjects(ball);
    }

    Ref<Object> ball, shadow;
};
REGISTER(FootballActivity)
