#include "game/gameplay/BalloonBurst.h"
#include "kit/draw/particles.h"
#include "kit/files/pack.h"

void BurstBalloon(Object& place, const std::string& colour)
{
    Object& pieces = Create("Effects/BalloonBurst", place);
    auto shred = [&](const char* number) { return Assets::FindSprite("touch_number/shred_" + colour + "_" + number); };
    pieces.Get<Particles>("Shreds")->sprites = {shred("1"), shred("2"), shred("3")};
    pieces.Destroy(1.2f);
}

void BurstBalloon(Image& balloon)
{
    auto& name = balloon.sprite.name;
    BurstBalloon(*balloon.object->Parent(), name.substr(name.rfind('_') + 1));
    balloon.object->Hide();
}
