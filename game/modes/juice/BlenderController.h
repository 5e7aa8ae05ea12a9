#pragma once
#include "kit/kit.h"

class FruitItem;

/// The blender. Its button comes alive when all the fruits are in; then they whirl about and become juice.
class BlenderController : public Component {
public:
    Ref<Object> collar, fruits, button;

    void Pour(Color juice) { juiceInBlender->color = juice; }
    void HighlightButton();
    void Squash();                                          // a fruit has landed
    Routine StartBlending();
    Motion Drain(float seconds);
    void ResetState();

private:
    void Bind(Binder& b) override;
    float& Level() { return juiceInBlender->material.numbers["level"]; }
    Motion Fill(float level, float seconds);
    void Whirl(float seconds);
    void Crush(float seconds);

    Ref<Object> body, light;
    std::vector<Ref<Object>> lid;                           // behind the falling fruits, and before them
    Ref<Image> juiceInBlender;
    Sprite buttonOff, buttonOn;
};
