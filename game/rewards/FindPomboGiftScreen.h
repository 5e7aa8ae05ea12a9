#pragma once
#include "game/gameplay/HelpingHand.h"
#include "game/gameplay/MainScreen_Pombo.h"
#include "game/rewards/PresentBox.h"
#include "kit/motion/skeleton.h"
#include "kit/sound/sound.h"

/// A surprise between two items: Pombo hides in one of three boxes, which change places. When another one is opened first, Zuli is
/// in it; the second time he is wherever the child looks.
class FindPomboGiftScreen : public Component {
private:
    void Bind(Binder& b) override;
    void AtFirstFrame() override;
    void WhenDisabled() override { MainScreen_Pombo::TakeBackFrom(*object); }

    Routine StartAnimation();
    Routine Hide(Ref<PresentBox> box);
    Routine ShuffleGiftBoxes();
    void Swap(PresentBox& one, PresentBox& other);
    Routine Wait();
    void Giggle();

    void OnGiftBoxClick(Ref<Object> box);
    Routine OpenGift(Ref<PresentBox> box, bool isZuli);
    Routine ShowZuli(Ref<PresentBox> box);
    Routine ShowPombo(Ref<PresentBox> box);

    Ref<Object> AllBoxParent, Title;
    Ref<Skeleton> Rabbit;
    Ref<HelpingHand> hand;
    Clip Gift_Entry, Gift_Shake, Gift_OpenPombo, Gift_OpenZuuli, Zuuli_NoNo, Lion_Surprise, Cheering, Gift_Shake_Haha_1, Gift_Shake_Haha_2,
         Gift_ShuffleSound, Box_Tap, Box_Close, Box_Close_All;

    std::vector<Ref<PresentBox>> boxes;
    Ref<PresentBox> hideout;
    int userTouchCount = 0, shakeSoundCounter = 1;
    Ref<Running> waiting;
};
