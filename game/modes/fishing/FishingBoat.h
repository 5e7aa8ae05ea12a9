#pragma once
#include "game/modes/fishing/FishModeController.h"
#include "kit/draw/line.h"
#include "kit/motion/skeleton.h"
#include "kit/sound/sound.h"

/// The line with its hook. It hangs from the rod and swings, unless it is led.
class FishingLine : public Component {
public:
    Ref<Object> StickEnd, hook;
    float length = 135;
    bool isLed = false;

private:
    void Bind(Binder& b) override { b("StickEnd", StickEnd)("hook", hook)("length", length); }
    void WhenEnabled() override { hook->position = Tip() + Vec3{0, -length}; }
    void BeforeDrawing() override;
    Vec3 Tip() const { return object->ToWorld().Inverse() * StickEnd->WorldPosition(); }

    Vec3 speed;
    double last = 0;
};

/// Pombo in his boat, with rod and aquarium. Fish he brings in; what is larger or cleverer has its own way with him.
class FishingBoat : public Component {
public:
    Routine SailIn();
    void Play(const std::string& clip, bool loops = false);

    Routine PullUp(Ref<FishModeController> fish);
    Routine PutIntoAquarium(Ref<FishModeController> fish);
    Routine OnSpecialFishClick(Ref<FishModeController> creature);
    Ref<Object> BB_Aquarium;                                // where the latest fish swims

private:
    void Bind(Binder& b) override;
    void WhenEnabled() override;

    Routine Cast(Ref<FishModeController> fish, float seconds);
    Routine FollowClickedObject(Ref<FishModeController> fish, float seconds);
    void Hang(FishModeController& fish);
    void SetFree(FishModeController& fish);
    void DrawIn(float seconds);
    void Swing(float angle, float seconds, float lineLength = 135);

    Routine OnWhale(Ref<FishModeController> whale);
    Routine OnElectric(Ref<FishModeController> fish);
    Routine OnCrab(Ref<FishModeController> crab);
    Routine OnPuffer(Ref<FishModeController> fish);
    void BoatPushAnim();

    void WhenPomboBegins(const std::string& clip);
    void LionAnimationsCompleteCallbacks(const std::string& clip);
    void PlayClip(const std::string& name);

    Ref<Skeleton> _LionSkeleton;
    Ref<FishingLine> line;
    Ref<Object> rod, hook, BB_Fish, FishPanel, pufferFistPos, Splash_pufferFish, eleccurrent_to_pombo;
    Ref<SoundSource> AudioRopeLoop;
    float boatStopPos = 306;
    Vec3 hookHome;
    Ref<FishModeController> clickedFish;
    int calmTurns = 0;
    size_t nextPastime = 0;
};
