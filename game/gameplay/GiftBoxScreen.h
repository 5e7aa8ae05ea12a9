#pragma once
#include "game/gameplay/Finale.h"
#include "kit/sound/sound.h"

/// A present after the last number: a box that rattles, and in it a toy that the child does not have yet. After five seconds
/// it opens by itself.
class GiftBoxScreen : public Finale {
private:
    void Bind(Binder& b) override;
    Routine Story() override;
    void PickToy();
    void giftBoxClick(Ref<Object> box);
    void GiftBlast(Ref<Object> box);
    Routine ToyParticle();

    Ref<Object> Ribbon, box, rays;
    Ref<Image> ToyObj;
    Clip TapGift, GiftBoxOpen, AudianceCheers, rattle;
    int toy = 0;
};
