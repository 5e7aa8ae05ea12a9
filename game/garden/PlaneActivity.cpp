#include "game/garden/GardenStateInfo.h"

/// A plane on a spring: a calm flight, or a wild one.
class PlaneActivity : public GardenStateInfo {
    void Bind(Binder& b) override { b("plane", plane)("propeller", propeller); }

    Routine Play() override
    {
        bool isFast = Random(2) == 0;
        float beat = isFast ? 0.3f : 0.9f;
        plane->rotation.z = isFast ? 9 : 4;
        Rotate(plane, {0, 0, -plane->rotation.z}, 2 * beat).By(InOutSine).Swing();
        Move(plane, {Same, rest + (isFast ? 10.0f : 6.0f)}, beat).By(InOutSine).Swing();
        Turn(propeller, {360}, isFast ? 0.25f : 0.5f).By(Linear).Again();
        co_await Do(isFast ? "swing- plane1/Po_N_Plane_Fast" : "swing- plane1/Po_N_Plane_Slow");
        co_await JumpOff();
    }

    void Reset() override
    {
        StopTweens(plane), StopTweens(propeller);
        Rotate(plane, {}, 0.4f);
        Move(plane, {Same, rest}, 0.4f);
        propeller->rotation = {};
    }

    static constexpr float rest = 72;                       // on its spring
    Ref<Object> plane, propeller;
};
REGISTER(PlaneActivity)
