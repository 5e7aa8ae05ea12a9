#include "game/frame/SmallMotions.h"
#include <numbers>

REGISTER(Entrance)
REGISTER(Breathes)
REGISTER(Hops)
REGISTER(Sways)
REGISTER(Spins)
REGISTER(GivesWay)
REGISTER(Firework)

void Entrance::Bind(Binder& b)
{
    b("from", from)("scale", scale)("alpha", alpha)("seconds", seconds)("after", after)("overshoots", overshoots);
}

void Entrance::WhenEnabled()
{
    auto ease = overshoots ? OutBackBy(1.3f) : Ease(OutCubic);
    object->position = place + from;
    object->scale = size * scale;
    object->alpha = full * alpha;
    if (!(from == Vec3())) Move(object, place, seconds).By(ease).After(after);
    if (scale != 1) Scale(object, size, seconds).By(ease).After(after);
    if (alpha != 1) Fade(object, full, seconds).After(after);
}

void Entrance::WhenDisabled()
{
    StopTweens(object);
    object->position = place, object->scale = size, object->alpha = full;
}

void Breathes::WhenEnabled()
{
    breath = Animate(object, 1, to, seconds / 2, [this](float now) { object->scale = size * now; }).By(InOutSine).Swing().After(after);
}

void Breathes::WhenDisabled()
{
    Stop(breath);
    object->scale = size;
}

void Sways::EachFrame()
{
    float turn = float(std::fmod(Clock::Now() / seconds + beat, 1)) * 2 * std::numbers::pi_v<float>;
    float now = height / 2 * std::sin(turn);
    object->position.y += now - std::exchange(lift, now);
    object->rotation.z = angle * std::sin(turn + 1);
}

void Sways::WhenDisabled()
{
    object->position.y -= std::exchange(lift, 0);
    object->rotation.z = 0;
}

void Firework::WhenEnabled()
{
    Animate(object, 0, 1, 1.5f, [this](float time) {
        float open = OutCubic(std::min(1.0f, time * 1.6f));
        object->scale = {0.2f + 0.9f * open, 0.2f + 0.9f * open, 1};
        object->alpha = time < 0.5f ? std::min(1.0f, time * 8) : 2 - 2 * time;
    }).By(Linear).After(beat).Again();
}
