#include "game/garden/GardenStateInfo.h"

/// Up in no time, and down with a shout.
class SlideActivity : public GardenStateInfo {
    Routine Play() override
    {
        auto& rider = *_character->object;
        co_await Do("Sliding/Po_N_Slidding_P");

        _character->Sound(std::exchange(isFirstSound, !isFirstSound) ? "Po_Slide_1" : "Po_Slide_2");
        Sequence(rider).Next(Rotate(rider, {0, 0, -24}, 0.2f)).Next(Rotate(rider, {}, 0.25f).After(0.1f));
        MoveAlong(rider, chute, 0.53f).By(InQuad);
        co_await Do("Sliding/Po_N_Slidding");

        Move(rider, {chute.back().x + 44, -184}, 0.1f);
        co_await Do("Sliding/Po_N_Slidding_R");
    }

    /// From the seat on top.
    const std::vector<Vec3> chute{{0, 0}, {40, -8}, {94, -48}, {162, -114}, {216, -154}, {290, -164}};
    bool isFirstSound = false;                              // next time; they take turns
};
REGISTER(SlideActivity)
