#include "game/garden/GardenStateInfo.h"
#include "kit/draw/particles.h"
#include "kit/motion/animator.h"

/// A penguin that always stands up again. He kicks it, next time he punches it, and each time it comes back and bumps into him.
class WoobleToyActivity : public GardenStateInfo {
    void Bind(Binder& b) override { b("toy", toy)("hit", hit)("stars", stars); }

    Routine Play() override
    {
        co_await Do("Toy_Garden/Po_Hanging_R");

        bool kicks = std::exchange(WoobleToyPunchAnimation, !WoobleToyPunchAnimation) == false;
        toy->Play(kicks ? "Kick" : "Punch");
        co_await Do(kicks ? "Toy_Garden/Woobly_Toy/Po_Kick_Left" : "Toy_Garden/Woobly_Toy/Po_punch_Left");
        co_await Do("Toy_Garden/Woobly_Toy/Po_Laugh_Left");
        co_await JumpOff();
    }

    void WhenHappens(const std::string& event) override
    {
        GardenStateInfo::WhenHappens(event);
        if (event == "Punch") hit->Play();
        if (event != "Pombo_Dizzy_Effect") return;
        _character->Sound("Punch_Wobble_toy");
        stars->Play();
        auto& rider = _character->object;
        Sequence(rider).Next(MoveInParent(rider, {-30, 0}, 0.2f)).Next(MoveInParent(rider, {-20, 0}, 0.3f)).Next(MoveInParent(rider, {-15, 0}, 0.2f));
    }

    void Reset() override
    {
        toy->Play("Idle", 0, 0.3f);
        stars->Stop(), stars->Clear();
    }

    Ref<Animator> toy;
    Ref<Particles> hit, stars;
    bool WoobleToyPunchAnimation = false;                   // it was a kick last time
};
REGISTER(WoobleToyActivity)
