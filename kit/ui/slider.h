#pragma once
#include "kit/ui/pointers.h"

/// A value between two ends, chosen by a finger on its track.
class Slider : public Selectable, public HandlesDrag {
public:
    float low = 0, high = 1;
    bool whole = false;                             // only whole numbers
    bool upright = false;                           // grows upwards, not to the right
    Ref<Object> handle, fill;                       // their anchors follow the value; the handle's parent is the track
    std::string change;                             // a handler, named as for buttons; it can take the value
    Event<float> Changed;

    float Value() const { return value; }
    void Set(float value, bool tells = true);

    void OnPress(Pointer& finger) override;
    void OnDrag(Pointer& finger) override;
    bool OnKey(const std::string& key) override;
    void Bind(Binder& b) override;

private:
    void AtCreation() override { Show(); }
    void Show();
    float Part() const;
    float Fraction(Pointer& finger) const;

    float value = 0;
    float grip = 0;                                 // from the finger to the handle, as a fraction of the track
};
