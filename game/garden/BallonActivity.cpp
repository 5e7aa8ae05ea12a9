#include "game/garden/BalloonBunch.h"
#include "game/garden/GardenStateInfo.h"

/// He pricks a balloon with his pin, and leaves the others to the child. When all have popped he hops off.
class BallonActivity : public GardenStateInfo {
    void Bind(Binder& b) override { b("balloons", balloons)("pin", pin); }
    void AtFirstFrame() override
    {
        Listen(balloons->Back, [this] { isReady = true; });
    }

    Routine Play() override
    {
        co_await Do("Toy_Garden/Po_Hanging_R");
        co_await Do("Toy_Garden/Pop balloons/Po_Look_To_Balloon");
        isReady = false;
        balloons->Begin();
        auto showing = Run(Show());
        co_await Until([this] { return !balloons->HasBegun(); });

        Stop(showing);
        co_await JumpOff();
    }

    Routine Show()
    {
        co_await Do("Toy_Garden/Pop balloons/Po_Pinout_&_Pop_Balloon");
        for (;;) {
            co_await Do("Toy_Garden/Pop balloons/Po_Popping_Pointing_Idle");
            for (auto clip : {"Toy_Garden/Pop balloons/Po_Popping_Pointing_To_Idle", "Idle", "Idle_EB", "Idle_New"}) {
                co_await Do(clip);
                balloons->PopAllTheBallons();
            }
        }
    }

    void WhenHappens(const std::string& event) override
    {
        if (event == "Pin_Power_Apper") pin->skeleton = _character->CharcterSkeleton, pin->object->Show();
        if (event == "Pin power touch Object") balloons->Prick();
        if (event == "Ohh2") pin->object->Hide();
        GardenStateInfo::WhenHappens(event);
    }

    void Reset() override
    {
        pin->object->Hide();
        balloons->PopBallonsInBetween();
    }

    Ref<BalloonBunch> balloons;
    Ref<HangsOn> pin;
};
REGISTER(BallonActivity)
