#pragma once
#include "kit/ui/pointers.h"

class ToggleGroup;

/// On or off, and the other at a tap.
class Toggle : public Selectable, public HandlesTap {
public:
    Ref<Object> mark;                               // shows while it is on
    Ref<ToggleGroup> group;
    std::string change;                             // a handler, named as for buttons; it can take the new state
    Event<bool> Changed;

    bool IsOn() const { return isOn; }
    /// Code can change it without telling anybody.
    void Set(bool on, bool tells = true);

    void OnTap(Pointer&) override { if (IsUsable()) Submit(); }
    void Submit() override;
    void Bind(Binder& b) override;

private:
    void AtCreation() override;
    bool isOn = false;
};

/// Of these toggles one at most is on; a tap cannot switch the last one off, unless that is allowed.
class ToggleGroup : public Component {
public:
    bool allowsNone = false;
    void Bind(Binder& b) override { b("allowsNone", allowsNone); }
};
