#pragma once
#include "kit/draw/particles.h"
#include "kit/kit.h"
#include "kit/motion/skeleton.h"

/// How Pombo looks on his way: he runs, jumps, flies, waits and wins. He moves nothing; others tell him what happens.
class RunModePomboAnimationController : public Component {
public:
    static inline Event<> gameEndEvent;                     // he has run through the ribbon

    enum RunModeAnimationType { Idle, Run, MagnetRun, Fly, Jump, DoubleJump, InitialIdle, IdleToRun, JumpEnd, GameEnd,
        PomboEnd, inAIrFall, jetpackstart, jetpackend };
    void SetAnimationState(RunModeAnimationType state);

private:
    void Bind(Binder& b) override;
    void AtCreation() override { figure = object->Get<Skeleton>(); }
    void WhenEnabled() override;
    void EachFrame() override;

    void Wait();
    void GoOn(RunModeAnimationType state);
    void WhenLanded();
    void ShowMagnet(bool on);
    void PreviousAnimationComplete(const std::string& clip);
    void TrackEvents(const std::string& event);

    Ref<Skeleton> figure;
    Ref<Particles> dust;
    Ref<Object> magnet;                                     // over his head
    bool isHighJump = false, isMagnetActive = false;
    bool waits = false;                                     // for a tap, or for a bridge: whatever ends meanwhile, he does not run on the spot
    std::map<std::string, std::vector<Clip>> sounds;        // by the event of a motion; of several any one is heard
};
