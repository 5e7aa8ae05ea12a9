#include "game/modes/tracing/BeeSpineAnimation.h"

REGISTER(BeeSpineAnimation)

static constexpr float steepest = 12;

void BeeSpineAnimation::EachFrame()
{
    wantedLean *= 0.94f;
    lean += (wantedLean - lean) * 0.2f;
    float beat = float(std::fmod(Clock::Now() / 1.3, 1) * 6.2832);
    body->position = shift + Vec3{0, 4 * std::sin(beat)};
    object->rotation.z = lean;
}

void BeeSpineAnimation::Come()
{
    StopTweens(object);
    object->Show();
    object->scale = {0.3f, 0.3f, 1};
    Scale(object, {1, 1, 1}, 0.35f).By(OutBackBy(2));
}

void BeeSpineAnimation::GoTo(Vec3 place)
{
    wantedLean = std::clamp(wantedLean - (place.x - object->position.x) * 0.8f, -steepest, steepest);
    object->position = place;
}

/// A hop and a turn.
void BeeSpineAnimation::Happy()
{
    StopTweens(body);
    StopTweens(this);
    body->rotation = {};
    Sequence(this).Next(Approach(this, "hop", shift, {Same, 34}, 0.22f)).Next(Approach(this, "hop", shift, {Same, 0}, 0.22f).By(InQuad))
        .Next(Approach(this, "hop", shift, {Same, 16}, 0.16f)).Next(Approach(this, "hop", shift, {Same, 0}, 0.16f).By(InQuad));
    Turn(body, {0, 0, -360}, 0.5f).By(InOutQuad).Then([this] { body->rotation = {}; });
}

/// Twice to each side.
void BeeSpineAnimation::SayNo()
{
    StopTweens(this);
    Sequence shaking(this);
    for (float side : {-13, 13, -11, 11}) shaking.Next(Approach(this, "hop", shift, {side, 0}, 0.11f).By(InOutSine));
    shaking.Next(Approach(this, "hop", shift, {0, 0}, 0.1f).By(InOutSine));
}

void BeeSpineAnimation::Leave()
{
    Create("Effects/Dust", *object->Parent()).position = object->position;
    Scale(object, {0, 0, 1}, 1.2f).By(InBack).Then([this] { object->Hide(); });
}
