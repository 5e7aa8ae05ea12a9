/*
 * Builds the juice kitchen's motions. Those that move or scale a thing take its state at the
 * moment of the call as its rest, so one started while another still displaces the same thing
 * would settle on the displaced state.
 */
#include "game/modes/juice/JuiceMakingTween.h"

static constexpr float circle = 6.2831855f;

/// Two waves that never meet again, so that nothing looks repeated.
static float Wave(float time, float first, float second)
{
    return first * std::sin(circle * time) + second * std::sin(circle * 1.618f * time);
}

Motion JuiceMakingTween::ShakePosition(Ref<Object> thing, float seconds, float strength)
{
    Vec3 origin = thing->position;
    return Animate(thing, 0, 1, seconds, [=](float share) {
        // The reach shrinks to nothing, so the last step lands on the origin. With strength 10,
        // half way through, it is at most 5 sideways and 2.5 up or down.
        float angle = Random(0.0f, circle), reach = strength * (1 - share);
        thing->position = origin + Vec3{std::cos(angle) * reach, std::sin(angle) * reach * 0.5f};
    }).By(Linear);
}

Motion JuiceMakingTween::PunchScale(Ref<Object> thing, float punch, float seconds)
{
    Vec3 origin = thing->scale;
    return Sequence(thing).Next(Scale(thing, origin * (1 + punch), seconds / 2).By(OutElastic)).Next(Scale(thing, origin, seconds / 2).By(OutCubic));
}

Motion JuiceMakingTween::FillAmountWithWobble(Ref<Image> picture, float from, float to, float seconds, float strength, float frequency)
{
    return Animate(picture, 0, 1, seconds, [=](float share) {
        // In proportion to the change: from 0.2 to 0.7 with strength 0.1 it strays by at most
        // 0.05. It is dropped at the end so that the picture stops exactly at its goal.
        float wobble = share < 1 ? std::abs(to - from) * strength * Wave(share * seconds * frequency, 0.65f, 0.35f) : 0;
        picture->amount = std::clamp(from + (to - from) * InOutSine(share) + wobble, 0.0f, 1.0f);
    }).By(Linear);
}

Motion JuiceMakingTween::LiquidWobbleLoop(Ref<Object> thing, float amplitude, float frequency)
{
    Vec3 origin = thing->position, turn = thing->rotation;
    return Animate(thing, 0, 1, 1, [=](float seconds) {
        float time = seconds * frequency;
        thing->position = origin + Vec3{amplitude * 0.3f * std::sin(circle * 0.61f * time), amplitude * Wave(time, 0.5f, 0.15f)};
        thing->rotation = turn + Vec3{0, 0, 0.5f * std::sin(circle * time)};
    }).By(Linear).Onward();
}
