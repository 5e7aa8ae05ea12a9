#pragma once
#include "kit/kit.h"
#include "kit/motion/skeleton.h"
#include "game/frame/gamePlaySound.h"
#include <set>

/// Pombo beside a game. The games tell him what has happened; what he does after that he finds out himself.
class LionScriptGamePlay : public Known<LionScriptGamePlay> {
public:
    static bool IsHere() { return Instance && Instance->IsActive(); }
    static inline bool Travelling = false;                  // from one item to the next

    bool userIntract = false;                               // the child is busy: no cheering on meanwhile
    void LetPlay(float seconds);                            // for so long it is

    // The routines run on whoever asks for them.
    Routine Idol();
    Routine ShowingAlphabests();                            // points at what is asked
    void WrongClick();
    void TouchHappyJumping();                               // and dances until something else happens
    Routine OnCompleteAnimationTouchNumber();               // the item is done
    void Tracing();                                         // cheers a stroke: claps and dance steps in turn
    void CountingSound(int number);                         // cheers while that many are counted
    void AscendingOrderMode_CorrectReaction();              // the same, unless he is still talking
    void HappyJumping();                                    // and is calm again
    void OnCompleteAnimation() { BlowHorn(0.3f); }          // the item is done: a party horn, and a dance
    Routine StickerScreen();                                // points at the strip, and then keeps quiet while the child chooses
    void StickeCollect();                                   // claps, and dances
    void GiftCollection() { BlowHorn(0.45f); }              // the same for a present
    Routine GoodJobAnimation();
    Routine DanceReverse();
    Routine TrasactionScreen();                             // rides a skateboard to the next item, or flies there
    void SideStepIn();
    void SideStepOut();
    /// Where the game needs his place he waits outside, and looks in with a gesture. What is asked while he is there comes afterwards.
    void LookIn(const std::string& gesture);
    void ComeIn();                                          // to stay
    void StayWhereHeIs();                                   // the game is being left
    /// One gesture, and back to rest.
    void Perform(const std::string& clip);
    /// The same with words. He speaks English: in other languages he points at the game instead, and the answer is false.
    bool Tell(const std::string& clip, const Clip& words);
    void StandAt(Vec3 place) { object->position = standingPlace = place; }
    void setDefaultPosition() { object->position = standingPlace; }

private:
    enum class State { Normal, Calm, Complete, TouchComplete, Still };

    void Bind(Binder& b) override;
    void AtCreation() override;
    void WhenEnabled() override;
    void WhenDisabled() override;
    void OnPomboGoodJobClick();                             // at rest he is ticklish

    void LionAnimationsCompleteCallbacks(const std::string& ended);
    void GoOnIdling(const std::string& ended);
    void GoOnDancing(const std::string& ended);
    void GoOnFlying(const std::string& ended);
    void GoOnRiding(const std::string& ended);
    void LionMotivation();
    void Cheer(bool claps);

    void Set(const std::string& clip, bool loops = false);
    void BlowHorn(float delay);
    bool IsDancing() const;
    bool IsOutside() const;
    Routine Visit(std::string gesture);
    Routine StopDancing();
    void Say(const Clip& clip, float delay = 0) { PlayBeside(*this, clip, delay); }
    Routine Speak(Clip words, float delay);

    Ref<Skeleton> skeleton;
    Subscription whenClipEnds;
    State state = State::Normal;
    int calmTurns = 0, danceSteps = 0, danceLoops = 0, fanTurns = 0, skateTurns = 0;
    bool fliesNext = false;
    Vec3 standingPlace;
    Ref<Running> visit;
    std::set<std::string, std::greater<>> laterGestures;    // "Entry_Thumbs_Up" before "Entry_Smile"
    bool cheers = false;                                    // until the clip ends no other cheer is heard
    int traceCheers = 0, cheersGiven = 0, ascendingCorrectCount = 0;
    Clip LionClap, JumpLion, SaysNo, Whisteling, SkateBoardSound, FanInOutSound, FanSound, VoiceWhileHelicopter, Lion_in, Lion_out, laugh;
};
