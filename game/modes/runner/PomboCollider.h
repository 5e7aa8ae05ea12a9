#pragma once
#include "kit/kit.h"
#include "kit/physics/physics.h"
#include "kit/sound/sound.h"

/// Hears of all that Pombo meets on his way, by the name of its object: zones, stars, tokens, and what gives him power for a while.
class PomboCollider : public Component, public HandlesContact {
public:
    static inline Event<> HelpEvent, PauseGame, stopinput, startInput, PomboEndAnimation, HighJump, jetpackstart, jetpackend;
    static inline Event<bool> speedEvent;
    static inline Event<Ref<Object>, bool> AnimatePickup;   // a token; whether the magnet took it

    void ResetPowerUps();

private:
    void Bind(Binder& b) override;
    void OnMeet(Object& other) override;
    void TakeSpecial(Object& item, const std::string& kind);
    void Burst(Ref<Object> item, int which = 1);
    Routine Fly();
    void EndFlight();
    void StopSpeed() { speedEvent.Raise(false); }

    Ref<Object> magnetObject, jetpack;
    Ref<Running> flight;
    Clip Power_Collect, Speed_Collect, Star_Hit, confetti, mushroomJump;
};

/// Around Pombo, for ten seconds: stars and tokens fly to him.
class MagnetEffect : public Component, public HandlesContact {
public:
    static inline Event<bool> magnetActiveStatus;

    void TurnOffNow();

private:
    void Bind(Binder& b) override { b("audioClip", audioClip)("TurnOffNow", &MagnetEffect::TurnOffNow); }
    void WhenEnabled() override;
    void OnMeet(Object& other) override;
    void Take(Object& pulled);

    static constexpr float magnetEffectTime = 10;
    Clip audioClip;
};
