#pragma once
#include "game/gameplay/HelpingHand.h"
#include "game/rewards/PresentBox.h"
#include "kit/sound/sound.h"

/// A surprise between two items: three presents, and in the one that the child opens there is a toy to keep. Some shake or hop
/// first and stay shut. When nobody dares, one opens by itself.
class CollectGiftScreen : public Component {
private:
    void Bind(Binder& b) override;
    void AtFirstFrame() override;

    void SetToy();
    void WriteToyData();
    Routine StartPomboAnimation();
    Routine SetIdleState();
    void WaitForTheChild();
    Routine GiftOpenAfterFiveSeconds();

    void OnGiftBoxClick(Ref<Object> box);
    void Touch(PresentBox& box);
    bool Teases(PresentBox& box);
    Routine OpenGift(Ref<PresentBox> box);
    Routine ToyParticle(Ref<PresentBox> box);

    Ref<Object> AllBoxParent, titleHeader, rays;
    Ref<Image> ToyObj;
    Ref<HelpingHand> hand;
    Clip Gift_Entry, Gift_Shake, Gift_Open, Gift_Jump, Gift_Tap;

    std::vector<Ref<PresentBox>> boxes;
    bool isTitleShown = false, isGiftBoxClicked = false;
    int toy = 0, Counter = 0;                               // how often one has teased
    Ref<Running> patience, idle;
};
