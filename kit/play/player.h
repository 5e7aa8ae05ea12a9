#pragma once
#include "kit/kit.h"
#include <stdexcept>

/// What a command could not do, or did not find; the message says why.
struct ScriptError : std::runtime_error { using std::runtime_error::runtime_error; };

/// Plays the game by written commands: fingers that tap and drag, and eyes that look at what came of it.
/// Places are in pixels from the top left. An object goes by its path or the end of it, as long as one active object fits;
/// the "(Clone)" of its name may be left out.
class ScriptPlayer {
public:
    /// What a story brings lies in its folder, whose name ends in a slash.
    explicit ScriptPlayer(std::string folder = "") : folder(std::move(folder)) {}

    /// Does one command and answers with its lines. Throws ScriptError.
    std::string Do(const std::string& command);

    /// Whether it says what the device is like: that holds in all lives of the game.
    static bool IsLasting(const std::string& command);

    /// What was logged since it was last asked for this level.
    std::string NewLines(Log::Level from);

private:
    Vec3& Finger(int number);
    void Press(int finger, Vec3 place);
    void Move(int finger, Vec3 to, double seconds);
    void Release(int finger);

    std::string folder;
    std::map<int, Vec3> fingers;                    // where those are that are down, in pixels from below
    std::map<Log::Level, size_t> read;              // lines of the log
    size_t heard = 0;                               // sounds that were told
};
