#pragma once
#include "kit/scene/values.h"

/// What the device reports and what scripts and tests imitate. The next frame turns it into pointer and key events.
/// Places are in pixels with y from below; a mouse is finger 0.
class Input {
public:
    static void Press(int finger, Vec3 place);
    static void Move(int finger, Vec3 place);
    static void Release(int finger, Vec3 place);
    static void Scroll(Vec3 place, Vec3 notches);
    /// After a time in the background nobody knows which fingers and keys are still down: none is, and none has tapped.
    static void LetGo();

    /// Names as on the keyboard: "Escape", "Return", "Tab", "Left", "A", "Space", "Backspace".
    static void Key(const std::string& name, bool down);
    static void Type(const std::string& text);

    static bool IsDown(const std::string& key);     // held in this frame
    static bool WentDown(const std::string& key);   // since the frame before
    /// Any key, finger or button of the mouse.
    static bool IsAnyDown();
    static bool WentAnyDown();
    /// Something is held, or has come since the frame before, if only a move of the mouse.
    static bool IsInUse();
};
