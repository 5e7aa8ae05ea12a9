#pragma once
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/Dragged.h"
#include "game/gameplay/HelpingHand.h"
#include "game/gameplay/ModeBase.h"
#include "game/modes/feed_fruits/FeedTheFruitsMode_DropZone.h"

class FeedTheFruitsMode_Draggable;

/// One side of the table: a plate with five pieces, a basket behind it, and the thoughts of whoever stands there.
struct FeedSide {
    Ref<Object> plate, basket, cloud, number, picture, check;
    Ref<FeedTheFruitsMode_DropZone> eater;
    Sprite food, crumb;
};

/// Two friends at a table, each with a number in his head. The child feeds them as many pieces as they wish for.
class FeedTheFruitsMode_GamePlay : public ModeBase {
public:
    bool MayDrag() const { return isDragEnabled; }
    void OnDragStarted() { ResetHelpOnInteraction(); }
    void OnCarried(FeedTheFruitsMode_Draggable& piece);
    void OnDropped(FeedTheFruitsMode_Draggable& piece, Pointer& finger);
    void StopWaiting();                                     // no piece is on its way to anybody

private:
    void Bind(Binder& b) override;
    void AtFirstFrame() override;
    void EachFrame() override;
    Routine OnNextButtonClick() override;

    Routine Levels();
    void SelectDemands();

    Routine EntryAnimationSequence(bool isFirst);
    Routine PlayGreetingAnimations();
    Routine FillBasket(Ref<Object> basket);
    Routine PopIn(Ref<Object> thing);
    void LayTheTable();

    Routine OnCorrectFeed(size_t at, Ref<FeedTheFruitsMode_Draggable> piece);
    void UpdateCount(FeedSide& side);
    Routine PlayDemandFulfilledAnimation(Ref<FeedTheFruitsMode_DropZone> who);
    void OnWrongFeed(FeedTheFruitsMode_DropZone& eater);
    void LockDragFor(float seconds);

    Routine LevelCompletionSequence();
    Routine BeginExitAndRetreat();

    FeedSide& Hungry();
    void SayWish();
    void ShowHelp();
    void ResetHelpOnInteraction();

    void PlaySound(const Clip& clip, float delay = 0) { PlayBeside(*this, clip, delay); }

    Ref<FeedTheFruitsMode_DropZone> DropLion, DropZuli;
    std::array<FeedSide, 2> sides;                          // left and right
    Ref<HelpingHand> HelpParent;
    std::vector<Sprite> _fruitSprites, _vegetableSprites, fruitCrumbs, vegetableCrumbs;
    Clip Walk_music, EntryLetterPopSoundusic, clap, Yumm, Delicious_Lick, says_no, zuli_says_no, ConfettiLeftSound, LevelCompleteSound;

    Ref<Running> idleHint;
    bool isFirstTimeOpen = false;
    int currentLevelCount = 0;
    bool isDragEnabled = false, isComplete = false, goesOn = false;
    double breathesSince = 0;
};

/// A piece on a plate. One that was eaten is soon replaced.
class FeedTheFruitsMode_Draggable : public Dragged {
public:
    void Serve(Sprite food);
    void TakeAway();                                        // eaten
    void Vanish();
    bool IsThere() const { return isThere; }
    Object& Picture() const { return *picture->object; }

private:
    void Bind(Binder& b) override { Dragged::Bind(b), b("picture", picture); }
    void AtFirstFrame() override { game = object->Above<FeedTheFruitsMode_GamePlay>(); }
    bool MayBeTaken() override { return isThere && game->MayDrag(); }
    void WhenTaken(Pointer&) override { game->OnDragStarted(); }
    void WhenCarried(Pointer&) override { game->OnCarried(*this); }
    void WhenLetGo(Pointer& finger) override { game->OnDropped(*this, finger); }
    void WhenHome() override { game->StopWaiting(); }

    Ref<FeedTheFruitsMode_GamePlay> game;
    Ref<Image> picture;
    bool isThere = false;
};
