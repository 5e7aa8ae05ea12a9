#pragma once
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/CountedRibbon.h"
#include "game/gameplay/GiftBoxScreen.h"
#include "game/gameplay/ModeBase.h"
#include "kit/ui/pointers.h"

/// A thing on its plate. Touched, it hops, the plate turns gold, and a badge says which one it is.
class CountedPlate : public Component, public HandlesPress {
public:
    bool isCounted = false;

    void DropIn();
    void Count(int count, bool inOwnDigits);
    void ShowHint(float after);
    void Celebrate(float after);

private:
    void Bind(Binder& b) override { b("plate", plate)("thing", thing)("badge", badge)("number", number)("done", done); }
    void OnPress(Pointer&) override;                        // a click would wait for the finger to lift
    void Hop(float after = 0);

    Ref<Object> plate, thing, badge;
    Ref<Text> number;
    Sprite done;
};

/// Count and learn: as many things as the number says lie on a board. Each one that is touched is counted aloud; when all
/// are, the ribbon tells what they are together. After 20 the child chooses a number anew.
class CountLearningMode : public Known<CountLearningMode, ModeBase> {
public:
    void OnTouch(CountedPlate& plate);

private:
    void Bind(Binder& b) override;
    void AtFirstFrame() override;
    void EachFrame() override;
    void WhenDisabled() override;

    Routine Begin();
    Routine ScreenIntro();
    void ShowHand();
    void ShowHintAnimation();
    std::vector<Ref<CountedPlate>> Plates() const;

    void CountAloud();
    void CheerOn();
    Routine PraiseLater(std::string word);

    Routine CountCompletion();
    Routine OnNextButtonClick() override;
    void OnBeforeChangeScreen() override;
    void PlayClip(const Clip& clip, float delay = 0) { PlayBeside(*this, clip, delay); }

    Ref<Object> Board, boardShadow, CountNumContainer;
    Ref<CountedRibbon> Ribbon;
    Ref<HelpingHand> ClickHint;
    Ref<GiftBoxScreen> GiftBox;
    Ref<SoundSource> voice;
    Clip ObjectIntro, boardRotation, ToneTaskComplete, AudianceCheers;

    int number = 1, count = 0;
    bool isCounting = false;                                // the things can be touched
    Ref<Object> ObjectParent, confetti;
    Ref<Running> hints, idleHint;
};
