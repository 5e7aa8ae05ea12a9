#include "kit/sound/voice.h"
#include "kit/sound/mixer.h"
#include <algorithm>

void Voice::Write(const std::int16_t* pairs, size_t count)
{
    for (size_t i = 0; i < count; ++i)
        for (size_t c : {0, 1}) ring[(written + i) % room * 2 + c] = pairs[i * 2 + c];
    written += count;
}

double Voice::Place() const { return double(taken) / Mixer::rate; }

bool Voice::Take()
{
    if (at == end) return false;
    std::copy(&window[1][0], &window[3][2], &window[0][0]);
    for (size_t c : {0, 1}) window[3][c] = float(ring[at % room * 2 + c]) / 32768;
    return ++at, true;
}

static float Between(float before, float a, float b, float after, float part)
{
    float slopeA = (b - before) / 2, slopeB = (after - a) / 2, way = a - b;
    return ((slopeA + slopeB + 2 * way) * part - (2 * slopeA + slopeB + 3 * way)) * part * part + slopeA * part + a;
}

bool Voice::AddTo(float* out, int pairs, bool allRests)
{
    bool isComplete = hasAll;                       // asked first: what was written before it counts
    end = written;
    auto skipped = std::min(size_t(late), end - at);
    at += skipped, late -= double(skipped);

    bool rests = paused || allRests;
    float aim = rests || stopped ? 0 : float(loudness);
    double step = speed;
    if (now < 0) now = aim;
    bool isStarved = false;
    for (; pairs > 0 && !isStarved; --pairs, out += 2) {
        now += (aim - now) * Mixer::glide;
        if ((rests || stopped) && now < 1e-4f) break;
        for (part += step; part >= 1 && !isStarved; --part) isStarved = !Take();
        if (isStarved) break;
        for (size_t c : {0, 1}) out[c] += now * Between(window[0][c], window[1][c], window[2][c], window[3][c], float(part));
    }
    if (isStarved && rests) now = 0;                // or crumbs would be heard whenever more of it comes
    if (!rests) taken = at;
    else if (now < 1e-4f) at = taken;               // what faded away is heard again: nothing is lost by a pause
    if (isStarved && !isComplete && !rests && at > 0) late += pairs * step, now = 0;
    return !(stopped && now < 1e-4f) && !(isStarved && isComplete);
}
