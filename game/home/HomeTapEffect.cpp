#include "game/home/HomeTapEffect.h"

void HomeTapEffect::Play(Ref<Object> tile)
{
    StopGliding(tile);                                      // it still rises from the press
    Glide(Scale(tile, {1.12f, 1.12f, 1}, 0.2f)).By(OutBack).Then([tile] { Glide(Scale(tile, {1, 1, 1}, 0.2f)).After(0.7f); });
    Sequence(tile).Pause(0.0833f).Call([tile] {
        Object& burst = Create("Effects/StarBurst", *tile);
        burst.name = "HomeTapParticle";
        burst.Destroy(2);
    });
}
