#pragma once
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/HelpingHand.h"
#include "game/gameplay/ModeBase.h"
#include "game/modes/juice/BlenderController.h"
#include "game/modes/juice/FruitItem.h"
#include "game/modes/juice/NumberFillController.h"

/// A number stands there, empty. The child puts just as many fruits into the blender, and their juice fills the number.
class JuiceMakingMode_Gameplay : public ModeBase {
public:
    Ref<BlenderController> blender;
    Ref<Object> blenderDropZone;
    bool canDrag = false;                                   // the fruits lie there, and nothing is blended yet

    int CurrentNumber() const { return asked; }
    bool IsBlenderFull() const { return dropped >= asked; }
    Vec3 TakePlace();                                       // in the blender, for the next fruit
    void OnFruitTaken();
    void OnFruitPlacedInBlender();
    void OnFruitRefused();

private:
    void Bind(Binder& b) override;
    void AtFirstFrame() override;
    void WhenDisabled() override { gamePlaySound::Instance->MakeDefaultSoundPool(); }
    Routine OnNextButtonClick() override;

    void LoadProgress();
    void KeepProgress();
    Routine Begin();
    Routine NextRound();
    void SetUp();
    void LayFruits();
    Routine Deal();

    void OnBlendButtonPressed();
    Routine MakeJuice();
    Routine RunThroughPipe();
    Routine Praise();
    void Dance();

    void ShowHelpAfter(float seconds);
    void PlaySound(const Clip& clip, float delay = 0) { PlayBeside(*this, clip, delay); }

    Ref<Object> fruitTray, fruitTemplate;
    Ref<NumberFillController> number;
    Ref<Image> pipeFlowImage;
    Ref<HelpingHand> hand;
    Ref<Running> idleHint;
    Clip fruitEntrySound, fruitTakenSound, fruitInBlenderSound, blenderOnButtonSound, blenderOnSound, juiceFlowSound,
        bubblesSound, numberCompleteSound, numberChangeSound, wrongSound, saysNo, confettiSound;

    int asked = 1;
    std::vector<int> fruitOrder;                           // each of the ten comes once
    int fruitIndex = 0;
    std::vector<Ref<FruitItem>> fruits;
    int dropped = 0, landed = 0;                            // into the blender
    int correctCount = 0, timesGlad = 0;                  // two ways to be glad take turns
};
