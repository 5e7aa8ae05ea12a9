#pragma once
#include "game/gameplay/FinishLine.h"
#include "game/gameplay/GamePlayCloseNew.h"
#include "game/gameplay/HelpingHand.h"
#include "game/gameplay/SetupBackGround.h"
#include "game/gameplay/TokenBar.h"
#include "kit/motion/skeleton.h"
#include "kit/sound/sound.h"

/// A run with Pombo: he comes, his number shows itself, and off he goes. He runs by himself; the child makes him jump. It is
/// the landscape that moves, in pieces that follow each other, until ten tokens are caught and the finish comes.
class GameManager : public Known<GameManager, SceneMode> {
public:
    static inline Event<> initialRun;                       // he is to come in
    static inline Event<> continueRun;                      // the number has been shown
    static inline Event<> winConditionReached;              // all tokens are caught

    float factor = 1;                                       // 2 while he is very fast

    void GameStart();
    void RestartLevel() override;
    void Leave() override;
    void PlaySoundClip(const Clip& clip, float delay = 0);

private:
    void Bind(Binder& b) override;
    void AtCreation() override { Known::AtCreation(); }
    void WhenEnabled() override;
    void AtFirstFrame() override;
    void EachFrame() override;
    void WhenDisabled() override { Clock::speed = 1; }

    Routine StartAlone();
    Routine PrepareRun();
    Routine Runner_InitialRunComplete();
    void NextPiece();
    void MoveWorld(float seconds);
    void FollowPombo(float seconds);

    void FlyToBar(Ref<Object> token, bool special);
    Routine SlowDown();
    void ChangeSpeed(bool on);
    void StartHelpEvent();
    void Arrive();
    void WhenRunEnds();
    void Say(const std::string& line);

    Ref<Object> movingBackground;                           // carries the piece that is seen
    Ref<Object> ObstacleParent;                             // the others, in the order in which they come
    Ref<Object> once, helpBackGround, finalBackGround;      // two that are not among them, and where they wait
    Ref<Object> currentObstacle, start;                     // start: what stands only where a run begins
    Ref<Object> RunnerPombo, FollowCamera, CloseGameplay, tapHere;
    Ref<Skeleton> figure;
    Ref<HelpingHand> HandHelp;
    Ref<TokenBar> bar;
    Ref<WhiteFlash> FlashAnimation;
    std::vector<Ref<Object>> confetti;                      // at the ribbon, then those of the feast
    Ref<SoundSource> windsource, LetterSource;
    Clip music, redRibbonSound, Happy_Winer, Victory_confetti_pop_Sound;
    std::vector<Ref<SetupBackGround>> landscape;

    float speed = 2, moveFinalValue = -120, timeScaleValue = 0.75f;
    float pace = 0;                                         // units a second, now
    bool gameRunning = false, isHelpAvailable = false;
    double last = 0;
};
