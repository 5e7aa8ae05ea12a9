#pragma once
#include "game/modes/vehicle/CarModePomboController.h"
#include "kit/physics/physics.h"

/// Told of the ground, so that the car knows whether it flies.
class Tyre : public Component, public HandlesContact {
public:
    Ref<Body> body;
    bool TouchesGround() const { return touching > 0; }
    void Forget() { touching = 0; }

private:
    void AtCreation() override { body = object->Get<Body>(); }
    void OnMeet(Object& other) override { touching += IsGround(other); }
    void OnPart(Object& other) override { touching = std::max(0, touching - int(IsGround(other))); }
    static bool IsGround(Object& other) { auto solid = other.Get<Solid>(); return solid && !solid->isTrigger; }

    int touching = 0;
};

/// Pombo's car. The controller says how fast it goes; how it rolls, flies and turns in the loop is up to the car, and it
/// answers to all zones that it meets on the track.
class CarSpeed : public Component, public HandlesContact {
public:
    static inline Event<> RampJumpStart, RampJumpEnd, WheelEnter, WheelExit;

    bool CanCarReverse = true;                              // not at the beginning of the road, until it has gone forward

    void PutAt(float x);                                    // on its wheels
    void Hold(bool on);                                     // only the story moves it
    void SwitchOff() { engine->Stop(); }                    // until the next ride
    void LockRotation();                                    // a spring throws it up
    void RideLoop(float x, float radius);                   // once round, from its foot
    bool IsInLoop() const { return loopRadius > 0; }
    bool IsUpsideDown() const;                              // in the loop

private:
    void Bind(Binder& b) override;
    void WhenEnabled() override;
    void EachPhysicsStep() override;
    void EachFrame() override;
    void OnMeet(Object& zone) override;
    void OnPart(Object& zone) override;

    void CarPicker(int type);
    void PomboReset();
    void StandOn(Vec3 rear, Vec3 front);
    void Fly(float speed);
    void GetUp();
    void ReleaseLock();                                     // on the ground its springs level it again
    void RollOnRing(float seconds);
    Vec3 OnRing(float way) const;
    void Lean(float seconds);

    Ref<Body> body;
    Ref<Tyre> TyreR, TyreF;
    std::vector<Ref<Image>> tyres;
    Ref<Image> back, front;                                 // of the car; he sits between them
    Ref<Object> look, shadow, wave;
    Ref<CarModePomboController> Pombo;
    Ref<Object> PomboParent;
    Ref<SoundSource> engine;
    std::vector<Sprite> backs, fronts, treads;

    float climb = 0;                                        // units a second, up
    int springSteps = 0;
    float fallen = 0;                                       // seconds that it has lain on its back
    float loopX = 0, loopRadius = 0, loopWay = 0;
    Vec3 seen, hop;                                         // where it was last drawn; so far above the road it came into the loop,
    float seenTurn = 0, hopTurn = 0;                        // and so much turned
    bool flew = false;
    float lean = 0, leaning = 0, lastSpeed = 0, dip = 0;    // of the body on its springs
    double last = 0;
};
