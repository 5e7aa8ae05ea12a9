/*
 * Cuts a stream of bytes into commands. Next gathers letters in `begun`, which outlives the call,
 * so half a line waits there until the rest arrives; RemarkIn and Trimmed then cut it to the bare
 * command.
 */
#include "kit/play/script.h"
#include <fcntl.h>
#include <poll.h>
#include <stdexcept>
#include <unistd.h>

Script::Script(const std::string& path) : path(path), file(path == "-" ? STDIN_FILENO : open(path.c_str(), O_RDONLY))
{
    char none;
    // Reading no bytes takes nothing from the story, yet fails on the -1 of a failed open.
    if (read(file, &none, 0) < 0) throw std::invalid_argument("cannot read the story " + path);
}

/// The place of a # that stands alone; the text's end when there is none.
static size_t RemarkIn(const std::string& text)
{
    auto isBlank = [&](size_t at) { return at >= text.size() || text[at] == ' ' || text[at] == '\t'; };
    for (size_t at = 0; at < text.size(); ++at)
        if (text[at] == '#' && isBlank(at + 1) && (at == 0 || isBlank(at - 1))) return at;
    return text.size();
}

static std::string Trimmed(const std::string& text)
{
    auto first = text.find_first_not_of(" \t\r"), last = text.find_last_not_of(" \t\r");
    return first == text.npos ? "" : text.substr(first, last - first + 1);
}

std::optional<std::string> Script::Next(bool waits)
{
    while (!ended) {
        pollfd ready{file, POLLIN, 0};
        if (!waits && poll(&ready, 1, 0) == 0) return {};
        char letter = '\n';
        // At the end `letter` is still '\n', so a last line without a line break is delivered too.
        ended = read(file, &letter, 1) != 1;
        bool lineEnds = letter == '\n';
        if (!lineEnds) begun += letter;
        // Inside a remark three blanks separate nothing; it runs to the line's end.
        if (!lineEnds && (!begun.ends_with("   ") || RemarkIn(begun) < begun.size())) continue;
        auto command = Trimmed(begun.substr(0, RemarkIn(begun)));
        begun.clear();
        commandLine = line;
        line += lineEnds;
        if (!command.empty()) return command;
    }
    return {};
}
