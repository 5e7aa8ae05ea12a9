#include "game/garden/GardenStateInfo.h"

/// He sits down and falls asleep, until a feather tickles his nose.
class BenchActivity : public GardenStateInfo {
    Routine Play() override
    {
        for (auto clip : {"Seat_Idle", "Seat_Idle_EB", "Seat_Sleep", "Seat_Sleep_Feather", "Seat_Sleep_Feather_Sneez", "Seat_Wondering"})
            co_await Do("Toy_Garden/Po_" + std::string(clip));
        co_await JumpOff();
    }
};
REGISTER(BenchActivity)
