#include "game/home/HomeTapEffect.h"

void HomeTapEffect::Play(Ref<Object> tile)
{
    Vec3 size = tile->scale;
    Sequence(tile).Next(Scale(tile, size * 0.94f, 0.08f)).Next(Scale(tile, size * 1.12f, 0.2f).By(OutBack)).Pause(0.7f).Next(Scale(tile, size, 0.2f));
    Create("Effects/StarBurst", *tile).Destroy(2);
}
