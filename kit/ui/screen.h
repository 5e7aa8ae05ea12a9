#pragma once
#include "kit/scene/values.h"
#include "kit/time/event.h"

/// The screen in pixels; y counts from below.
class Screen {
public:
    static inline int width = 1280, height = 720;
    static inline Rect safe{0, 0, 1280, 720};       // free of notches
    /// Pictures are packed in two sizes; it wants the large one.
    static bool IsLarge() { return height > 640 * 1.3f; }
    static inline Event<> Resized;                  // layout follows by itself in the same frame

    static void Resize(int toWidth, int toHeight)
    {
        width = toWidth, height = toHeight, safe = {0, 0, float(width), float(height)};
        Resized.Raise();
    }
};
