#pragma once
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/CountObjects.h"
#include "game/gameplay/GoodJobScript.h"
#include "game/gameplay/ModeBase.h"
#include "game/modes/number_games/BalloonExplosion.h"
#include "game/modes/number_games/DrawnNumber.h"

/// Balloon pop: many balloons rise, and all with one number are to be popped. Each fills a ring a little more; when that is full,
/// a board shows the number and as many things. All from 1 to 20 come in turn.
class BalloonPopMode : public Known<BalloonPopMode, ModeBase> {
public:
    static inline int touchedNumberCount = 0;               // rewards that the child left waiting

    void OnTouch(BalloonExplosion& balloon);
    void OnLost(BalloonExplosion& balloon);                 // it flew away

private:
    void Bind(Binder& b) override;
    void AtFirstFrame() override;
    void WhenDisabled() override;

    Routine OnNextButtonClick() override;
    void OnBeforeChangeScreen() override;

    // the question
    Routine Begin();
    void ChooseNumber();
    Vec3 InMiddle() const;                                  // how large the number is there
    Routine startGame();
    void AskAloud();
    Routine moveObjectToCorner();

    // the balloons
    Routine GenerateBalloonRandomly();
    void SpawnRandomRegular(int lane);
    int NumberForBalloon();
    std::vector<Ref<BalloonExplosion>> Balloons() const;
    Routine showHandHelp(Ref<BalloonExplosion> first);
    void EndHelp();

    // the answer
    void JudgeRight(BalloonExplosion& balloon);
    void JudgeWrong(BalloonExplosion& balloon);
    Routine Collect(Ref<BalloonExplosion> balloon);
    Routine Encourage();
    Routine BurstTheRest();
    Routine BoardParticle();
    Routine ScreenIntro();
    void NameThings(const CountObjects::Words& words);
    void SendLion(bool toBoard);

    void PlayClip(const Clip& clip, float delay = 0) { PlayBeside(*this, clip, delay); }

    Ref<Object> BalloonContainer, ring, cornerParent, ribbonContainer, Board, boardShadow, blueField, thingsPlace;
    Ref<Text> before, after;                                // what is written around the number on the board
    Ref<Image> Fill_Image;
    Ref<Text> cornerNumberTxt, ribbonNumberTxt;
    Ref<DrawnNumber> numberContainer;
    Ref<HelpingHand> hand;
    Ref<GoodJobScript> GoodJob;
    Clip DefaultSound1, correntBlastSound, objectMoveCorner, allCollectSound, lastObjectCollectedSound, objectMoveToBoard,
        ToneTaskComplete, AudianceCheers;

    std::vector<int> usedNumbers;                         // a bag: each number comes once before one comes again
    int currentSelectedNumber = 0;
    int requireWinCount = 0, winCount = 0;                  // how many fill the ring, and how many are in it
    int rightPops = 0, wrongPops = 0, idleTime = 0;
    int totalBalloonCount = 0, sinceTarget = 0, patience = 3;           // after so many balloons the number comes for certain
    bool saysNumber = true;                                 // when it encourages next
    bool isShowHelp = false, isStartHelpWait = false;       // the first balloon of a child: only that one; and it waits for the finger
    Vec3 ringPlace;
    Ref<Object> LetterObjectInBoard, Confetti;
    Ref<Running> boardShow, idleHint;
};
