#include "game/garden/GardenStateInfo.h"

/// He rides, faster and faster. When he has jumped off, the horse rocks on for a while.
class HorseActivity : public GardenStateInfo {
    void Bind(Binder& b) override { b("horse", horse); }

    Routine Play() override
    {
        _character->Sound("horse_Voice");
        _character->SoundLoop("horse_Loop");
        struct Ride { const char* clip; int rounds; float tilt; };
        static constexpr Ride rides[] = {{"Sitting On Horse_Idle", 2, 5}, {"Sitting On Horse_Idle_EB", 2, 7},
            {"Sitting On Horse_2", 2, 8}, {"Sitting On Horse_3", 4, 9}};
        for (auto [clip, rounds, tilt] : rides) {
            Rock(rounds, tilt, tilt);
            co_await Do("Toy_Garden/" + std::string(clip));
        }
        _character->BeQuiet();
        Create("Effects/Dust", *horse).Destroy(2);
        co_await JumpOff(150);
    }

    void Rock(int rounds, float tilt, float tiltAtLast, float seconds = 2.4f)
    {
        StopTweens(horse);
        Animate(horse, 0, 1, seconds, [=, this](float way) {
            horse->rotation.z = -std::sin(way * float(rounds) * 2 * 3.14159265f) * (tilt + (tiltAtLast - tilt) * way);
        }).By(Linear);
    }

    void Reset() override { Rock(3, 6, 0, 2.7f); }

    Ref<Object> horse;
};
REGISTER(HorseActivity)
