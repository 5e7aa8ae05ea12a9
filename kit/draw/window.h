#pragma once
#include "kit/draw/pixels.h"
#include "kit/scene/object.h"

/// The window with the picture of the world. When asked for it stands off the screen.
class Window {
public:
    /// Without a width it fills the screen. Its picture in the task bar is the asset "icon.png", if there is one.
    static bool Open(const std::string& title, int width, int height, bool offScreen = false);
    static void Close();
    static void Resize(int width, int height);
    static bool IsOpen() { return open; }
    static void Raise();                            // in front of other programs
    /// Another number when the graphics card has lost all that it was given: textures are sent again.
    static int Generation() { return generation; }

    /// Hands on what the device reports: fingers, keys, size, pause. False when the user has closed the window.
    static bool Poll();
    /// Nothing has moved in it for 20 seconds, and nobody does anything.
    static bool IsStill();
    /// Until the device reports something, but no longer than this.
    static void WaitForSomebody(float seconds);

    /// The world as it is drawn now.
    static Pixels Shot();
    /// What was seen last, without a copy: the next picture is drawn on another sheet.
    static Sprite LastSight();
    /// A part of the scene alone, on a clear ground: what lies within this rectangle of the world, in so many pixels.
    static Pixels Capture(Object& tree, Rect area, int width, int height);

private:
    static inline bool open = false;
    static inline int generation = 0;
};
