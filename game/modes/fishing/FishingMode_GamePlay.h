#pragma once
#include "game/gameplay/HelpingHand.h"
#include "game/gameplay/ModeBase.h"
#include "game/modes/fishing/FishingBoat.h"
#include "game/modes/fishing/FishingModeContent.h"
#include "game/modes/fishing/FishingShelf.h"

/// Pombo thinks of a number, and the child touches the fish that carry it. After every second number comes a fun level, in
/// which all that swims can be caught.
class FishingMode_GamePlay : public ModeBase {
public:
    Ref<FishingModeContent> objContent;
    int RightAnswer = 0;
    bool isFunLevel = false;
    bool isBetweenNumbers = false;                          // nothing can be caught until the next one shows

    int TakeWrongAnswer();
    void HandHelp(Ref<Object> fish);                        // a hand points at the first right one
    void OnFishTap(FishModeController& fish);

private:
    void Bind(Binder& b) override;
    void AtFirstFrame() override;
    void WhenResized() override;
    void OnBeforeChangeScreen() override;

    Routine Begin();
    Routine SendFish();
    Routine SetCurrentQuestion(float delay, bool isFromLoad);
    void ChooseNumber();
    Routine PlayInstructionSound(float delay);
    void AskAgain();
    Routine ShowHand();
    Routine ThinkOfIt();
    void OpenQuestion(bool open);

    void Block(float seconds) { busyUntil = std::max(busyUntil, Clock::Now() + seconds); }
    Routine RightClickAnimation(Ref<FishModeController> fish);
    void WrongClickAnimation(FishModeController& fish);
    Routine OnSpecialFishClick(Ref<FishModeController> creature);
    void CatchDolphin(FishModeController& dolphin);
    void CountCatch();
    Routine Advance();
    void StartFunLevel();
    void GoOn();

    Ref<FishingBoat> boat;
    Ref<FishingShelf> shelf;
    Ref<HelpingHand> hand;
    Ref<Object> Popup_Question, CenterLetter, TargetLetter, Sea, Ground;
    Ref<Text> txt_D1;
    std::vector<Ref<Object>> aboveWater;
    Clip music, Underwater_Loop, thoughtSound, Correct_Button_Tap, Wrong_BTN, _catchTheFishSound;

    int localQuestionCount = 0;                             // right catches of two numbers, or of a fun level
    int questionsDone = 0;                          // all that this child has made
    std::vector<int> wrongNumbers;
    bool isAddHandHelp = true;
    double busyUntil = 0;
    Ref<Running> idleHint;
    Vec3 letterPlace;
};
