#pragma once
#include "kit/kit.h"
#include "kit/ui/pointers.h"

/// The whole picture is one button: a tap makes Pombo jump, and while he flies a swipe takes him up or down.
class UserInputController : public Component, public HandlesPress, public HandlesDrag {
public:
    static inline Event<> TapEvent, swipeUpEvent, swipeDownEvent;

private:
    void Bind(Binder& b) override { b("swipeThreshold", swipeThreshold); }
    void WhenEnabled() override;
    void OnPress(Pointer&) override;
    void OnDragBegin(Pointer& finger) override { startPos = finger.pressedAt; }
    void OnDrag(Pointer& finger) override { endPos = finger.place; }
    void OnDragEnd(Pointer& finger) override;

    float swipeThreshold = 5;                               // pixels
    Vec3 startPos, endPos;
    bool allowInput = false, allowJump = true, inJetPackMode = false;
    bool isPaused = false;                                  // he waits for a bridge
    bool swipeInAction = false;
};
