#pragma once
#include "kit/time/motions.h"
#include "kit/ui/pointers.h"

/// Shows a part of something larger, and lets fingers move it: the content, within its parent's rectangle.
class ScrollView : public Component, public HandlesDrag, public HandlesScroll {
public:
    Ref<Object> content;
    bool horizontal = true, vertical = true;        // the ways in which fingers can move it; code can always
    bool glides = true;                             // on, when the finger has left
    bool isElastic = true;                          // gives way at its ends; else it stops there
    float notch = 30;                               // units that a wheel's notch moves it
    Vec3 velocity;                                  // units a second
    Event<Vec3> Moved;                              // tells the new place
    /// Where the content shall rest that would come to rest at such a position after a finger has moved it. None: right there.
    std::function<Vec3(Vec3 position)> RestingPlace;
    Ref<Object> barAcross, barUpright;              // handles that show which part is seen, by their anchors

    /// From 0 at the left and lower end to 1. A content that is no larger than the view stands still.
    Vec3 Place() const;
    /// An axis can stay the Same.
    void SetPlace(Vec3 place);

    void OnTouched(Pointer& finger) override;
    void OnDragBegin(Pointer& finger) override;
    void OnDrag(Pointer& finger) override;
    void OnDragEnd(Pointer& finger) override;
    void OnScroll(Pointer& finger, Vec3 notches) override;
    void Bind(Binder& b) override;

private:
    struct Span { float low, high, viewLow, viewHigh; };
    Span Along(float Vec3::*axis) const;
    bool MayMove(float Vec3::*axis) const;
    void EachFrame() override;
    void Settle(float seconds);
    void BeforeDrawing() override;

    int holder = nobody;                            // the finger that moves it: one at a time
    static constexpr int nobody = -1;
    bool settles = false;                           // on its way to its resting place
    Vec3 start, grabbed;                            // of the content, and of the finger in the view
    Vec3 before, told{Same, Same};
    double time = 0;
};

/// Takes the content to such a place.
Motion Scroll(Ref<ScrollView> view, Vec3 place, float seconds = 1);
