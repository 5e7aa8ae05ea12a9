#pragma once
#include "kit/kit.h"
#include "kit/ui/scroll.h"

/// Pages side by side in the scroll view beside it. They turn by themselves, and behind the last comes the first; a finger turns
/// them, too.
class TurningPages : public Component, public HandlesPress {
    void Bind(Binder& b) override { b("first", first)("every", every)("seconds", seconds); }
    void WhenEnabled() override;
    void OnPress(Pointer&) override { Stop("turning"), Run(Turn(every), "turning"); }
    Routine Turn(float wait);

    float first = 5.5f, every = 5.5f, seconds = 0.5f;       // until the first turn, until each other, and how long one takes
};

/// A dot for each page of a strip; that of the page in view is another picture.
class PageDots : public Component {
    void Bind(Binder& b) override { b("scroll", scroll)("activeDot", activeDot)("inactiveDot", inactiveDot)("spacing", spacing); }
    void BeforeDrawing() override;

    Ref<ScrollView> scroll;
    Sprite activeDot, inactiveDot;
    float spacing = 8;
};
