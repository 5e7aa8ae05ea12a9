#pragma once
#include "game/modes/vehicle/CarSpeed.h"
#include "kit/draw/order.h"

/// One of the pieces on the track, and how high the tokens behind it hang: where the car flies.
class Stunt : public Component {
public:
    std::vector<float> tokens;
private:
    void Bind(Binder& b) override { b("tokens", tokens); }
};

/// A ramp. It is solid only for who comes up its slope: backwards the car passes in front.
class JumpManager : public Component {
    void Bind(Binder& b) override { b("JumpStart", JumpStart)("JumpEnd", JumpEnd)("slope", slope); }
    void WhenEnabled() override;
    void EachFrame() override;

    Ref<Object> JumpStart, JumpEnd;
    Ref<EdgeSolid> slope;
};

/// A spring throws the car up.
class SpringJumpManager : public Component, public HandlesContact {
    void Bind(Binder& b) override { b("Spring", Spring)("sound", sound); }
    void WhenDisabled() override { StopTweens(Spring), Spring->scale = {1, 1, 1}; }
    void OnMeet(Object& other) override;

    Ref<Object> Spring;
    Clip sound;
};

/// Mud or water: it splashes at each wheel for as long as the car goes through.
class MainMudAnim : public Component, public HandlesContact {
    void Bind(Binder& b) override { b("splashes", splashes)("isWater", isWater); }
    void WhenEnabled() override { for (auto& splash : splashes) splash->Hide(); }
    void OnMeet(Object& other) override;
    void OnStay(Object& other) override;

    std::vector<Ref<Object>> splashes;                      // of the rear tyre and of the front one
    bool isWater = false;
};

/// The loop, with lights that run round it. On the way up it is behind the car, on the way down in front.
class WheelAnimationController : public Component {
    void Bind(Binder& b) override;
    void WhenEnabled() override;
    void EachFrame() override;

    Ref<Object> parentContainer, WheelEnter, WheelExit;     // its lights; and its zones, each good for once a ride
    Sprite enabledSprite, disabledSprite;
    std::vector<Ref<Layer>> AnimatingImages;
    float radius = 0;
};

/// Lights run along a strip that makes the car fast.
class SpeedAniamtion : public Component {
    void Bind(Binder& b) override { b("sprites", sprites)("colors", colors); }
    void EachFrame() override;

    std::vector<Ref<Image>> sprites;
    std::vector<Color> colors;
};
