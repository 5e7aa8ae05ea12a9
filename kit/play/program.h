#pragma once
#include "kit/scene/object.h"
#include <functional>

/// The program around the game: its clock, its commands, its end.
class Program {
public:
    /// All that main() has to do, once it has named the scenes. Returns the exit code.
    static int Run(int count, char** words);

    /// Lets the game go on by one frame; with a window, in real time.
    static void Frame(float seconds = 1 / 60.0f);
    static void Quit();
    /// Ends as a killed app ends, and starts anew on the same data. Only stories can.
    static void Restart();

    /// The game tells which screens are open: the one at this depth, from 0 on top; empty when there are not so many.
    static inline std::function<Ref<Object>(int depth)> screen;
    /// Opens a screen by its template's path, as it does when a button asks for it; false when that is no screen.
    static inline std::function<bool(const std::string& path)> open;
    /// And whether a finger can do something now.
    static inline std::function<bool()> takesInput;
};
