#pragma once
#include "kit/kit.h"
#include "kit/sound/sound.h"
#include "kit/ui/image.h"
#include "kit/ui/pointers.h"

/// Five stars in a row. A finger that slides over them lights all that it has reached, and two seconds after it has left they count.
/// With the keys, left and right light them.
class StarForRateUs : public Selectable, public HandlesDrag {
public:
    static inline Event<int> OnClickEvent;                  // so many it is

    int curr_Star = 0;                                      // lit now

    void OnPress(Pointer& finger) override { Touch(finger); }
    void OnDrag(Pointer& finger) override { Touch(finger); }
    void OnRelease(Pointer&) override { Count(); }
    bool OnKey(const std::string& key) override;
    void Submit() override { if (curr_Star) OnClickEvent.Raise(curr_Star); }

private:
    void Bind(Binder& b) override;
    void WhenEnabled() override;
    void Touch(Pointer& finger);
    void Light(int count);
    void Count();

    std::vector<Ref<Image>> stars;
    std::vector<Clip> notes;                                // each higher than the last
    Sprite lit, unlit;
    Ref<Object> hand;                                       // that shows the way until somebody knows it
};
