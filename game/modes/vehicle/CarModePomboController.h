#pragma once
#include "kit/kit.h"
#include "kit/motion/skeleton.h"
#include "kit/sound/sound.h"

/// Pombo at the wheel: he waves, holds on tight, cheers, and dances when he has arrived.
class CarModePomboController : public Component {
public:
    enum AnimationType { none, DriveIn, rollercoster, rollercosterExit, Jumping, Finish, JumpEnding, JumpEnd, speedup };

    void SpecialAnimation(AnimationType type);
    void WearSeatBelt();
    void endAnimationpose();
    void TakeSeat(bool sits);                               // in the car nobody sees his legs
    void Speak(const Clip& voice) { figure->Speak(voice); }

private:
    void Bind(Binder& b) override { b("LionLaughSound", LionLaughSound); }
    void AtCreation() override { figure = object->Get<Skeleton>(); }
    void WhenEnabled() override;
    void OnEnd(const std::string& clip);
    void OnEvent(const std::string& what);
    static inline const std::string folder = "Car_Mode/";   // of his motions in this game
    void Set(const std::string& clip, bool loops = false) { figure->Play(folder + clip, loops); }
    void Queue(const std::string& clip, bool loops = false) { figure->Queue(folder + clip, loops); }

    Ref<Skeleton> figure;
    Clip LionLaughSound;
    bool normalAnimationFlow = true;                        // what follows depends on how the car goes
    int calmTurns = 0;
};
