#pragma once
#include "kit/scene/component.h"

/// The rectangle on which screens stand. It fills the view, is 1136 units wide at its reference height, and shares
/// its space with the world: its height is what the camera sees, 10 world units. One within another fills the view, too, at a
/// height of its own.
class Canvas : public Component {
public:
    static constexpr float width = 1136;

    /// The reference height; the canvas fits itself to the screen at once.
    void SetHeight(float units);
    float Height() const { return height; }
    /// What it keeps to: the width (0), the height (1), or something between.
    void SetMatch(float toHeight);
    float PixelsPerUnit() const;
    /// The whole screen that something is part of: what hangs on the nearest canvas, and holds it.
    static Object& ScreenOf(Object& part);

    void Bind(Binder& b) override { b("height", height)("match", match); }

private:
    void AtCreation() override { Fit(); }
    void AtFirstFrame() override { Fit(); }         // who made it may have put it somewhere
    void WhenEnabled() override;
    void EachFrame() override { Fit(); }            // the camera may see another part of the screen now
    void Fit();

    float height = 640, match = 1;
};
