#include "game/home/HalloweenMenuDecoration.h"
#include "game/frame/gamePlaySound.h"
#include "game/home/HomeMotion.h"
#include <numbers>

REGISTER(HalloweenMenuDecoration)

void HalloweenMenuDecoration::Bind(Binder& b)
{
    b("kind", kind)("animator", animator)("idleState", idleState)("actionState", actionState)("glowImage", glowImage)
     ("glowCycleSeconds", glowCycleSeconds)("glowMinAlpha", glowMinAlpha)("glowMaxAlpha", glowMaxAlpha)
     ("glowRiseSeconds", glowRiseSeconds)("sound", sound)("spray", spray);
}

void HalloweenMenuDecoration::WhenEnabled()
{
    breathes = HomeClock::Now();
    Run(Rest(), "rest");
}

/// Without a state to rest in it stands as its trick begins.
Routine HalloweenMenuDecoration::Rest()
{
    std::string state = kind == TapToPlay || !idleState.empty() ? idleState : actionState;
    co_await Frames(1);                                     // what it moves stands below, and wakes later
    if (state.empty()) {
        animator->Play(actionState);
        animator->Evaluate();
        animator->speed = 0;
        co_return;
    }
    for (;;) {
        animator->speed = 1;
        animator->Play(state, 0, 0.15f);
        co_await Seconds(animator->LengthOf(state));
        animator->speed = 0;
        co_await Until([] { return !HomeClock::IsAtRest(); });
    }
}

void HalloweenMenuDecoration::OnTap(Pointer&)
{
    if (kind == LoopingAnimation || reacting) return;
    Stop("rest");
    Run(PlayActionThenRest());
}

Routine HalloweenMenuDecoration::PlayActionThenRest()
{
    reacting = true;
    if (glowImage) Fade(glowImage, glowMaxAlpha, glowRiseSeconds);
    if (spray) spray->Play();
    PlayBeside(*this, sound);
    animator->speed = 1;
    animator->Play(actionState, 0, 0.1f);
    co_await Seconds(animator->LengthOf(actionState));

    reacting = false;
    breathes = HomeClock::Now() - glowCycleSeconds / 2;     // from the brightest on
    Run(Rest(), "rest");
}

void HalloweenMenuDecoration::EachFrame()
{
    if (!glowImage || reacting) return;
    float breath = (1 - std::cos((HomeClock::Now() - breathes) / glowCycleSeconds * 2 * std::numbers::pi_v<float>)) / 2;
    glowImage->color.a = glowMinAlpha + (glowMaxAlpha - glowMinAlpha) * breath;
}
