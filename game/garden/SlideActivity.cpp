#include "game/garden/GardenStateInfo.h"

/// Up in no time, and down with a shout.
class SlideActivity : public GardenStateInfo {
    void Bind(Binder& b) override { b("seat", seat); }

    Routine Play() override
    {
        auto& rider = *_character->object;
        co_await Do("Sliding/Po_N_Slidding_P");

        _character->Sound(std::exchange(isFirstSound, !isFirstSound) ? "Po_Slide_1" : "Po_Slide_2");
        std::vector<Vec3> way;
        for (Vec3 place : {Vec3{-68, 184}, {-27, 175}, {27, 137}, {95, 69}, {149, 30}, {222, 20}}) way.push_back(FromSeat(place));
        MoveAlong(rider, way, 0.53f).By(InQuad);
        Sequence(rider).Next(Rotate(rider, {0, 0, -24}, 0.2f)).Next(Rotate(rider, {}, 0.25f).After(0.1f));
        Scale(rider, Vec3{1, 1, 1} * (0.88f / seat->scale.x), 0.6f);        // as large as one is down there
        co_await Do("Sliding/Po_N_Slidding");

        MoveInParent(rider, FromSeat({296, 0}), 0.1f).By(Linear);
        co_await Do("Sliding/Po_N_Slidding_R");
    }

    Vec3 FromSeat(Vec3 onToy) const { return (onToy - seat->position) * (1 / seat->scale.x); }

    Ref<Object> seat;
    bool isFirstSound = false;                              // next time; they take turns
};
REGISTER(SlideActivity)
