/*
 * Keeps each message in memory with its time, printed or not.
 */
#include "kit/log.h"
#include "kit/time/clock.h"
#include <cstdio>

void Log::Write(Level level, std::string text)
{
    // Indexed by Level, so in the enum's order.
    constexpr const char* names[] = {"note", "warning", "error"};
    if (level >= printed && !silent) std::fprintf(stderr, "%s: %s\n", names[level], text.c_str());
    lines.push_back({level, Clock::Now(), std::move(text)});
}
