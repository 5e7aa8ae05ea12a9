#pragma once
#include "kit/physics/physics.h"

/// Pombo's way up and down. He never moves sideways, but for coming in: the landscape runs past him.
class Runner : public Component {
public:
    static inline Event<> InitialRunComplete;               // he stands where he is to stand
    static inline Event<> jumpCompleteEvent;                // the ground is near again
    static inline Event<> InAirEvent;                       // the ground has gone while he ran
    static inline Event<> swipeCompleteEvent;               // a swipe has begun to move him

private:
    void Bind(Binder& b) override;
    void WhenEnabled() override;
    void EachPhysicsStep() override;
    void BeforeDrawing() override;

    Routine RunToStart();
    Routine JumpAnimation(float rise, float pull);
    Routine Fall();
    void Jump(float rise, float pull) { Hover(), Run(JumpAnimation(rise, pull), "jump"); }
    void TakeOff();
    void LandFromFlight();
    void Swipe(float way);
    void Hover();
    void Stand();
    Physics::Hit Below(float reach) const;
    bool IsNearGround() const { return bool(Below(2.3f).object); }

    Ref<Body> body;
    Ref<Object> look, shadow;
    float InitialRunSpeed = 2, initialMovePomboTo = -4, jumpHeight = 2, jumpSpeed = 10, swipeY = 5;
    float usualGravity = 1;                                // as the scene has it
    bool isJumping = false, falling = false;            // he flies because he wants to; because there is nothing below him
    float seen = 0;                                         // the height at which he is drawn
    double last = 0;
};
