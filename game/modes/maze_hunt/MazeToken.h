#pragma once
#include "game/modes/maze_hunt/MazeGrid.h"

struct BadgeStyle {
    Sprite sprite;
    Color numberColor;
};

/// A number to be collected. It breathes, and a light can sweep over it.
class MazeToken : public Component {
public:
    int Value = 0;
    bool IsCollected = false;
    MazeCell cell;                                                  // where it stands, and in the maze's own units
    Vec3 LocalPosition;

    void Setup(int value, const BadgeStyle& look);
    void SetShine(bool on);
    void PlayCollect(Ref<Object> goal);                             // it flies there, and is gone
    bool TryPlayWrongShake(float cooldownSeconds);                  // false: it has shaken a moment ago

private:
    void Bind(Binder& b) override { b("badgeImage", badgeImage)("numberText", numberText)("shine", shine); }
    void WhenEnabled() override;
    void WhenDisabled() override { StopTweens(object), object->scale = {1, 1, 1}; }
    Routine Shine();

    Ref<Image> badgeImage;
    Ref<Text> numberText;
    Ref<Object> shine;                                              // a mask, and in it the light
    double lastWrongTime = -10;
};
