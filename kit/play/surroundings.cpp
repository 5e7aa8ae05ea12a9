/*
 * Changes what the device answers, from a story's words. DescribeDevice tries the facts first,
 * then pairs of an errand and a way to end; the first entry that the words begin with gets the
 * rest as its argument. The answers are kept in Device::answers, and those for downloads also go
 * to Delivery as a Course.
 */
#include "kit/play/surroundings.h"
#include "kit/device/device.h"
#include "kit/files/delivery.h"
#include "kit/numbers.h"
#include "kit/play/player.h"

using Words = const std::string&;

static float Amount(Words text)
{
    // NaN fails these comparisons too. The upper bound keeps the shift in "free " within 64 bits:
    // "free 500" becomes 500 << 20 = 524288000 bytes.
    if (auto number = NumberIn<float>(text); number && *number >= 0 && *number < 1e9f) return *number;
    throw ScriptError("'" + text + "' is no such number");
}

static const std::pair<std::string_view, void (*)(Words)> facts[] = {
    {"offline", [](Words) { Device::answers.network = false; }},
    {"online", [](Words) { Device::answers.network = true; }},
    {"keys", [](Words) { Device::answers.drivenByKeys = true; }},
    {"short of memory", [](Words) { Device::RunsShort.Raise(); }},
    {"country ", [](Words code) { Device::answers.country = code; }},
    {"free ", [](Words megabytes) { Device::answers.freeSpace = std::int64_t(Amount(megabytes)) << 20; }},
    {"has ", [](Words app) { Device::answers.installed.insert(app); }},
    {"lacks ", [](Words app) { Device::answers.installed.erase(app); }}};

/// How something that the device is asked to do ends from then on.
static const std::pair<std::string_view, void (*)(DeviceAnswers::End&, Words)> ends[] = {
    {" works", [](DeviceAnswers::End& end, Words) { end = {}; }},
    {" takes ", [](DeviceAnswers::End& end, Words seconds) { end.seconds = Amount(seconds); }},
    {" fails ", [](DeviceAnswers::End& end, Words reason) { end.error = reason, end.code = 0; }},
    {" never ends", [](DeviceAnswers::End& end, Words) { end.never = true; }}};

// The error is found by its place among the names, so Names must list them in the order of the
// enumeration, from 0 on. An End that never ends gets 1e9 seconds, longer than Amount lets a story
// ask for.
static Delivery::Course CourseLike(const DeviceAnswers::End& end)
{
    constexpr auto errors = Names(Delivery::Error());
    auto error = std::find(errors.begin(), errors.end(), end.error.empty() ? "None" : end.error);
    if (error == errors.end()) throw ScriptError("a download does not fail with '" + end.error + "', but with NetworkError and its like");
    return {end.never ? 1e9f : end.seconds, Delivery::Error(error - errors.begin())};
}

void DescribeDevice(const std::string& words)
{
    for (auto& [name, tell] : facts)
        if (words.starts_with(name)) return tell(words.substr(name.size()));
    for (auto errand : {"download", "open", "launch", "share", "print", "post", "vibrate", "fetch review", "show review"})
        for (auto& [way, tell] : ends)
            if (auto start = errand + std::string(way); words.starts_with(start)) {
                // Works on a copy, because Amount and CourseLike may throw and the old answer must
                // then stay. Starting from the old answer lets sentences add up: "print takes 8",
                // then "print fails no paper" gives a failure after 8 seconds, until "print works"
                // resets both.
                auto end = Device::answers.ends[errand];
                tell(end, words.substr(start.size()));
                if (errand == std::string("download")) Delivery::courses[""] = CourseLike(end);
                Device::answers.ends[errand] = end;
                return;
            }
    throw ScriptError("no device is '" + words + "'");
}
