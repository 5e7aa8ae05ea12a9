#include "game/garden/GardenStateInfo.h"

/// A seat below a branch. It goes with its rider, and on for a while when he has jumped.
class SwingActivity : public GardenStateInfo {
    void Bind(Binder& b) override { b("swing", swing); }

    Routine Play() override
    {
        _character->SetRayCastStatus(false);
        began = Clock::Now();
        for (auto pass : {"Swing_Front_2", "Swing_Front_2", "Swing_Front", "Swing_Front_2"}) {
            wish = pass == std::string("Swing_Front") ? 20 : 13;
            co_await Do("swing- plane1/Po_N_" + std::string(pass));
        }
        co_await JumpOff();
    }

    void EachFrame() override
    {
        width += (wish - width) * 0.02f;
        if (wish == 0 && width < 0.1f) width = 0;           // it hangs still
        swing->rotation.z = width * float(std::sin((Clock::Now() - began) * 2 * 3.14159 / 2.4));      // as long as a pass of his
    }

    void Reset() override { wish = 0; }

    Ref<Object> swing;
    double began = 0;
    float width = 0, wish = 0;                              // degrees to each side
};
REGISTER(SwingActivity)
