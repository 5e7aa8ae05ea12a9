#pragma once
#include "game/gameplay/Finale.h"
#include "kit/sound/sound.h"

/// The praise after ten items: Pombo comes to the middle, grows and dances among fireworks, and balloons want to be popped.
class GoodJobScript : public Known<GoodJobScript, Finale> {
public:
    static constexpr float GameplayPomboShrink = 0.763f;    // beside a game he is so much smaller

    /// In place of CloseAnim's OfferNext, after each item: the tenth is celebrated.
    bool IsNext() const { return items == 9; }              // at the end of the item under way
    void EndItem() { OfferNext(++items == 10); }

private:
    void Bind(Binder& b) override;
    Routine Story() override;
    void onBallonClicked(Ref<Object> balloon);

    Ref<Object> fireworks, balloons;
    Clip opening, startUpGudJob, balloonTap;
    int items = 0;
    int helpShowCount = 0;                                  // of all praises that this device has seen, which one this is
};
