#include "game/home/LogoAnimation.h"
#include "kit/files/prefs.h"

REGISTER(LogoAnimation)

void LogoAnimation::WhenEnabled()
{
    bool backFromRide = Prefs::GetInt("BackToCarMode") == 1;
    if (std::exchange(justCreated, false) && !backFromRide) return void(Run(DropIn()));
    object->scale = {1, 1, 1};
    Prefs::Set("BackToCarMode", 0);
}

/// It lands softly, springs back into shape, and glitters.
Routine LogoAnimation::DropIn()
{
    Vec3 place = object->position;
    object->position.y = place.y + 220;
    object->scale = {0.9f, 1.1f, 1};
    co_await Move(object, place, 0.4f).By(InQuad);
    Create("Effects/Twinkle", *object).Destroy(2);
    co_await Scale(object, {1.14f, 0.8f, 1}, 0.08f);
    co_await Scale(object, {0.96f, 1.08f, 1}, 0.14f);
    co_await Scale(object, {1, 1, 1}, 0.3f).By(OutBack);
}
