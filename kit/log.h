#pragma once
#include <string>
#include <vector>

/// What the program has to say. Errors are what really went wrong: a sound run has none.
class Log {
public:
    enum Level { Note, Warning, Error };
    struct Line { Level level; double time; std::string text; };

    static void Say(std::string text) { Write(Note, std::move(text)); }
    static void Warn(std::string text) { Write(Warning, std::move(text)); }
    static void Fail(std::string text) { Write(Error, std::move(text)); }

    static inline std::vector<Line> lines;          // all since the start; tests and scripts read them
    static inline Level printed = Error;            // lines from this level on go to stderr, too
    static inline bool silent = false;              // tests read the lines instead

private:
    static void Write(Level level, std::string text);
};
