#include "game/modes/tracing/BeeSpineAnimation.h"

REGISTER(BeeSpineAnimation)

static constexpr float steepest = 12;

void BeeSpineAnimation::EachFrame()
{
    wantedLean *= 0.94f;
    lean += (wantedLean - lean) * 0.2f;
    object->rotation.z = std::abs(lean) > 0.05f ? lean : 0;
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

void BeeSpineAnimation::React(const std::string& clip)
{
    figure->Play(clip);
    figure->Queue("Companion/Idle", true);
}

void BeeSpineAnimation::Leave()
{
    auto& dust = Create("Effects/Dust", *object->Parent());
    dust.position = object->position;
    dust.Destroy(2);
    Scale(object, {0, 0, 1}, 1.2f).By(InBack).Then([this] { object->Hide(); });
}
