#pragma once
#include "game/frame/SmallMotions.h"
#include "kit/motion/skeleton.h"
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/HelpingHand.h"

/// A surprise between two items: balloons to pop, some with a friend's head, and friends to wave to. Left alone for ten
/// seconds it ends by itself.
class goodjob : public Known<goodjob> {
public:
    void PomboClick();

private:
    void Bind(Binder& b) override;
    void AtFirstFrame() override;

    Routine StartAnimation();
    Routine ChangeBGMusic();
    void MakeBalloons();
    void PopBalloon(Ref<Object> balloon);
    void OnFriendClick(Ref<Object> tapped);
    void Answer(size_t who);
    void Greet(Ref<Skeleton> who);
    float Leave(size_t who);
    float Say(size_t who, const std::string& line);
    void WaitAgain();
    Routine OnAutoNextButton();
    void PlayClip(const Clip& clip, float delay = 0) { PlayBeside(*this, clip, delay); }

    Ref<Object> Ribbon, BalloonPanel;
    Ref<HelpingHand> hand;
    std::vector<Ref<Skeleton>> friends;                     // Zuli, Mipsy, Dravo, and Pombo, who stays
    std::array<int, 4> taps{};                              // on each: the third sends them home
    std::array<int, 4> danceSteps{};
    std::vector<Sprite> lstBalloonImages, lstCharacterImages;
    Clip balloonpop, balloonpopChar, BalloonRealeaseSound, shoutAudio, Ribbon_Entry, characterOut;
    std::vector<Clip> lstBalloonSpawn;                      // one for each balloon: they climb
    int popped = 0;
    bool friendsAreHere = false, fromAutoNext = false;
};
