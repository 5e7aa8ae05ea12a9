#pragma once
#include "kit/scene/object.h"

/// A finger on the screen, or the mouse.
struct Pointer {
    int finger = 0;
    Vec3 place, step;                               // in pixels, and since its last event
    Vec3 pressedAt;
    Ref<Object> hit;                                // by the press
    Ref<Object> under;                              // what lies under it now
    Ref<Object> dragged;                            // whose components have begun to follow it
    std::vector<Ref<Object>> hovered;               // what lies under it, and all above that in the tree

    Vec3 World() const;
    /// Counted from an object's pivot, in its own units.
    Vec3 In(const Object& object) const;
    bool IsOn(const Object& object) const;
};

// A component hears of fingers by being one of these, too. An event goes to the nearest object that handles its kind, from
// what was hit upwards: to all active components there that do.

struct HandlesPress {
    virtual void OnPress(Pointer&) {}
    virtual void OnRelease(Pointer&) {}             // wherever the finger is by then
    virtual ~HandlesPress() = default;
};
struct HandlesTap { virtual void OnTap(Pointer&) = 0; virtual ~HandlesTap() = default; };
struct HandlesDrag {
    virtual void OnTouched(Pointer&) {}             // a drag may follow
    virtual void OnDragBegin(Pointer&) {}           // the finger stands at `pressedAt` plus `step`
    virtual void OnDrag(Pointer&) = 0;
    virtual void OnDragEnd(Pointer&) {}
    virtual ~HandlesDrag() = default;
};
struct HandlesDrop { virtual void OnDrop(Pointer&) = 0; virtual ~HandlesDrop() = default; };    // `dragged` was let go here
struct HandlesHover {
    virtual void OnEnter(Pointer&) {}
    virtual void OnLeave(Pointer&) {}
    virtual ~HandlesHover() = default;
};
struct HandlesScroll { virtual void OnScroll(Pointer&, Vec3 notches) = 0; virtual ~HandlesScroll() = default; };

/// All fingers, and the way of their events to the screen.
class Pointers {
public:
    /// Switched off, nothing arrives, not even the end of a drag; a finger counts again after its next press.
    static void Enable(bool on);
    static bool IsEnabled() { return enabled; }
    /// Whether a finger still leads what it has begun to drag: nobody is told when the events are switched off meanwhile.
    static bool Drags(int finger, const Object& object);
    static inline bool several = true;              // else only the first finger counts

    /// Those on the screen in this frame, for code that looks itself.
    struct Touch { int finger; Vec3 place; bool began, ended; };
    static const std::vector<Touch>& Touches();

    /// What can be hit at a point of the screen, from front to back.
    static std::vector<Ref<Object>> Under(Vec3 pixel);
    /// The frontmost at each of many points; none where nothing can be hit.
    static std::vector<Ref<Object>> Fronts(const std::vector<Vec3>& pixels);

private:
    static inline bool enabled = true;
};

/// A control: fingers and keys can use it. One at a time is selected, the one touched last, and hears the keys.
class Selectable : public Component, public HandlesPress {
public:
    bool interactable = true;
    Ref<Selectable> up, down, left, right;          // where the arrow keys lead; none: nowhere

    /// It is interactable, and nothing above it locks it.
    bool IsUsable() const;

    void Select();
    bool IsSelected() const { return Selected().Get() == this; }
    static Ref<Selectable> Selected();
    static inline bool followsKeys = true;          // arrows lead on, Return and Space submit; typing goes on without
    static inline Event<Ref<Selectable>> SelectionChanged;

    virtual void Submit() {}
    /// True when the key was for it alone.
    virtual bool OnKey(const std::string&) { return false; }
    virtual void OnType(const std::string&) {}
    virtual void OnSelect(bool) {}
    virtual void OnPressElsewhere() {}              // on no control: it stays selected

    void Bind(Binder& b) override;
};

/// The controls on its object and below it cannot be used, though taps still end there.
class Lock : public Component {};
