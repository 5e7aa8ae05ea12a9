#pragma once
#include "kit/draw/particles.h"
#include "kit/motion/animator.h"
#include "kit/ui/pointers.h"

/// Something on the meadow that rests, does its trick when a finger touches it, and rests again. It is still while the home is.
class HalloweenMenuDecoration : public Component, public HandlesTap {
public:
    enum DecorationKind { LoopingAnimation, TapToPlay };    // the first plays by itself and ignores fingers

private:
    void Bind(Binder& b) override;
    void WhenEnabled() override;
    void WhenDisabled() override { reacting = false; }
    void EachFrame() override;
    void OnTap(Pointer&) override;

    Routine Rest();
    Routine PlayActionThenRest();

    DecorationKind kind = TapToPlay;
    Ref<Animator> animator;
    std::string idleState = "Ghost Idle", actionState = "Ghost Action";
    Ref<Image> glowImage;                                   // light that breathes, and shines while it acts
    float glowCycleSeconds = 2.2f, glowMinAlpha = 0.15f, glowMaxAlpha = 1, glowRiseSeconds = 0.25f;
    Clip sound;                                             // of its trick,
    Ref<Particles> spray;                                   // and what flies up

    bool reacting = false;
    float breathes = 0;                                     // since then, on the home's clock
};
constexpr auto Names(HalloweenMenuDecoration::DecorationKind) { return std::array{"LoopingAnimation", "TapToPlay"}; }
