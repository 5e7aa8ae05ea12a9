#pragma once
#include "kit/draw/particles.h"
#include "kit/kit.h"

class FishingMode_GamePlay;

enum class DolphinState { Dance, Rotate1, LowJump, Rotate2 };
/// Which trick it does when it is touched there: `direction` is 1 when it swims to the right.
DolphinState ChooseTrick(float x, int direction, float screenWidth);

/// A creature that swims across the screen. Its pictures look to the right.
class FishModeController : public Component {
public:
    enum FishType { Normal, Dark, Electric, Crab, Puffer, Whale, Dolphin };

    FishType fishType = Normal;
    int txtVal = 0;                                         // the number that it counts as
    int SwimDir = 1;                                        // -1: to the left
    bool isCatched = false;                                 // it hangs on the hook, or pulls at it
    Ref<Object> body;                                       // is mirrored; the number never is

    void StartMoving(int direction, float screenWidth);
    /// The rest of its way, in so many seconds.
    void SwimOn(float seconds, float delay = 0);
    void SwimOnAt(float speed, float delay = 0);
    void StopSwimming() { Stop(moveTween); }
    /// Its number is over: it cannot be touched any more, and hurries off.
    void LoseNumber(int next);
    void TakeTaps(bool takes) { target->takesTaps = takes; }
    void OnFishButtonClick();
    Vec3 Mouth() const;                                     // in the world

private:
    void Bind(Binder& b) override
    {
        b("fishType", fishType)("body", body)("target", target)("AnsVal", AnsVal)("OnFishButtonClick", &FishModeController::OnFishButtonClick);
    }

    Ref<Image> target;
    Ref<Object> AnsVal;                                     // its number; only a Normal one has it
    float exit = 0;
    Ref<Tween> moveTween;
};
constexpr auto Names(FishModeController::FishType) { return std::array{"Normal", "Dark", "Electric", "Crab", "Puffer", "Whale", "Dolphin"}; }

/// A tail or a fin: it beats from its joint.
class FinBeat : public Component {
    void Bind(Binder& b) override { b("squeeze", squeeze)("degrees", degrees)("seconds", seconds); }
    void WhenEnabled() override { beat = Random(0.0f, 1.0f); }
    void EachFrame() override;

    float squeeze = 0.3f, degrees = 0, seconds = 0.8f;
    float beat = 0;
};

/// The dolphin's figures are told by its machine; here it comes forward, splashes and laughs.
class FishModeAnimationEventListener : public Component, public HandlesStates {
    void Bind(Binder& b) override { b("dolphin", dolphin)("trail", trail); }
    void OnEnter(Animator& animator, const std::string& state) override;
    void OnLeave(Animator& animator, const std::string& state) override;
    Vec3 Along(float way) const { return {dolphin->object->position.x + way * float(dolphin->SwimDir), Same}; }
    void Dive(float first, float second);

    Ref<FishModeController> dolphin;
    Ref<Particles> trail;
};
