#pragma once
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/HelpingHand.h"
#include "game/gameplay/ModeBase.h"
#include "game/modes/bingo/BingoDeal.h"

/// A card of the board.
struct BingoCell {
    Ref<Object> cellObject;
    int assignedNumber = 0;
    bool isMatched = false;
};

/// Beats its wings and blinks.
class BingoMode_BirdFlyAnimation : public Component {
public:
    float frameRate = 0.1f;                                 // seconds for each picture

private:
    void Bind(Binder& b) override { b("wings", wings)("flyImages", flyImages)("eyes", eyes); }
    void WhenEnabled() override;
    Routine Fly();
    Routine Blink();

    Ref<Image> wings;
    std::vector<Sprite> flyImages;
    Ref<Object> eyes;
};

/// Bingo: a bird brings a number on its sign, and the child taps the card that has it. Five in a row win.
class BingoMode_Gameplay : public ModeBase {
    void Bind(Binder& b) override;
    void AtCreation() override;
    void AtFirstFrame() override;
    void WhenDisabled() override;

    Routine Begin();
    Routine InitializeGame();
    void SetupBingoBoards();
    Routine AnimateBirdFly();
    void Float();
    Routine Call();
    void LetTap();

    void SetRandomTargetNumber();
    void OnBingoCellClicked(Ref<Object> card);
    Routine AnimateWrongAnswer(Ref<Object> card);
    Routine AnimateSuccessCard(Ref<Object> card);
    Routine Right(Ref<Object> card);
    const BingoDeal::Line* CheckForBingo() const;
    Routine BingoFound(BingoDeal::Line line);
    Routine PopSuccessCards(BingoDeal::Line line);
    Routine OnNextButtonClick() override;

    void ShowHandHelp();
    float PlayNumberAudio();
    void PlaySFX(const Clip& clip) { PlayBeside(*this, clip); }

    Ref<Object> MainBoard, Cards, Card, BirdFlyAnimation, BirdBoard, ThoughtBubble;
    Ref<Text> _sText;
    Ref<BingoMode_BirdFlyAnimation> wings;
    Ref<HelpingHand> HandHelpParent;
    Sprite SuccessCard, plainCard;
    Clip cellsEntrySound, CorrectAnsSound, WrongAnsSound, LevelFinishedSound, BirdEntrySound, BirdCompleteSound, BirdExitSound,
        ConfettiCompleteSound, textPopSound;

    std::array<BingoCell, 25> bingoGrid;
    std::vector<int> targetNumberQueue;                     // still to be called, the next one last
    int currentTargetNumber = 0, levelCount = 0;
    Ref<Running> idleHint;
    bool mayTap = false, birdEntryAnimationComplete = false;
    Ref<Object> confetti;
};
