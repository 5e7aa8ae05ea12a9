#pragma once
#include "kit/kit.h"
#include "kit/sound/sound.h"
#include "kit/ui/image.h"
#include "kit/ui/pointers.h"

/// Five stars in a row. A finger that slides over them lights all that it has reached, and two seconds after it has left they count.
/// The keys lead from star to star.
class StarForRateUs : public Component, public HandlesDrag {
public:
    static inline Event<int> OnClickEvent;                  // so many it is

    int curr_Star = 0;                                      // lit now

    void OnTouched(Pointer& finger) override { OnDrag(finger); }
    void OnDrag(Pointer& finger) override;
    void OnDragEnd(Pointer&) override { Count(); }

private:
    void Bind(Binder& b) override;
    void WhenEnabled() override;
    void OnStarPress(Ref<Object> star);
    void Light(int count);
    void Count();

    std::vector<Ref<Image>> stars;
    std::vector<Clip> notes;                                // each higher than the last
    Sprite lit, unlit;
    Ref<Object> hand;                                       // that shows the way until somebody knows it
};
