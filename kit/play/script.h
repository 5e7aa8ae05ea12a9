#pragma once
#include <optional>
#include <string>

/// Commands from a file, or from another program: one a line, or several with three blanks between them. What follows a # that
/// stands alone is a remark. No more is read than is asked for, so that the next life of a restarted game can go on reading.
class Script {
public:
    /// Throws std::invalid_argument when there is no such file.
    explicit Script(const std::string& path);

    /// The next command; none when there is none yet, which is only so when it need not wait, or when it has ended.
    std::optional<std::string> Next(bool waits);
    bool HasEnded() const { return ended; }

    /// Where the last command stands: "story.txt:12".
    std::string Place() const { return path + ':' + std::to_string(commandLine); }
    std::string Folder() const { return path.substr(0, path.rfind('/') + 1); }
    /// Somebody writes the commands one by one, and may mend what fails.
    bool IsTyped() const { return path == "-"; }

    int line = 1;

private:
    std::string path;
    int file;
    std::string begun;
    int commandLine = 1;
    bool ended = false;
};
