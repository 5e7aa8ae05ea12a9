#pragma once
#include "kit/kit.h"

/// The garden in which the number games stand. On the way to the next item it passes by.
class GardenBackground : public Component {
public:
    static inline float ScrollEndsAt = 0;                   // game time; 0 while it stands still
    void Scroll();

private:
    void Bind(Binder& b) override
    {
        b("top", top)("grass", grass)("topHeight", topHeight)("slideSeconds", slideSeconds)("slideScreens", slideScreens);
    }
    void WhenEnabled() override { Layout(); }
    void WhenResized() override;
    void BeforeDrawing() override;
    void WhenDisabled() override { StopScroll(); }

    void Layout();
    void LayNext();
    Routine Slide();
    void StopScroll();

    Ref<Object> top;
    Ref<Image> grass;
    float topHeight = 480, slideSeconds = 5;
    int slideScreens = 2;

    Ref<Object> next;                                       // a second garden that follows the first
    std::vector<std::pair<Ref<Object>, float>> parts;       // and how far to the right each belongs
};
