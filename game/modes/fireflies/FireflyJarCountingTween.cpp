#include "game/modes/fireflies/FireflyJarCountingTween.h"

namespace FireflyJarCountingTween {

Motion AnchorPos(Ref<Object> thing, Vec3 from, Vec3 to, float seconds, Ease ease)
{
    thing->position = from;
    return Move(thing, to, seconds).By(ease);
}

Motion Scale(Ref<Object> thing, Vec3 from, Vec3 to, float seconds, Ease ease)
{
    thing->scale = from;
    return ::Scale(thing, to, seconds).By(ease);
}

Motion PunchScale(Ref<Object> thing, float punch, float seconds)
{
    Vec3 rest = thing->scale;
    return Sequence(thing).Next(::Scale(thing, rest * (1 + punch), seconds / 2).By(EaseOutBack))
        .Next(::Scale(thing, rest, seconds / 2).By(EaseOutCubic));
}

Motion ShakePositionHorizontal(Ref<Object> thing, float seconds, float strength, int oscillations)
{
    float rest = thing->position.x;
    return Animate(thing, seconds, [thing, rest, strength, oscillations](float t) {
        thing->position.x = rest + (1 - t) * strength * std::sin(6.2832f * float(oscillations) * t);
    }).By(Linear);
}

}
