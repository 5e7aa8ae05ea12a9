/*
 * Gives a number at any time from its keys, by the ease of the key that is being reached or else
 * along a smooth curve that does not overshoot. Keys::At finds the two keys around the time, then
 * goes from one to the other. There must be at least one key, they must be in order of time, and a
 * loop needs a length above 0.
 */
#include "kit/motion/keys.h"
#include <algorithm>
#include <cmath>
#include <stdexcept>

double SmoothStep(double u)
{
    u = std::clamp(u, 0.0, 1.0);
    return u * u * (3 - 2 * u);
}

Keys::Ease Keys::EaseNamed(const std::string& name)
{
    // In the order of Ease, whose first, Flows, has no name here; hence the 1 added below.
    static constexpr const char* names[] = {"line", "in", "out", "hold", "back", "spring"};
    auto found = std::find(std::begin(names), std::end(names), name);
    if (found == std::end(names)) throw std::runtime_error("there is no ease '" + name + "'");
    return Ease(found - std::begin(names) + 1);
}

static double Eased(Keys::Ease ease, double u)
{
    switch (ease) {
    case Keys::Ease::In: return u * u;
    case Keys::Ease::Out: return u * (2 - u);
    case Keys::Ease::Hold: return 0;
    case Keys::Ease::Back: return 1 + 2.7 * std::pow(u - 1, 3) + 1.7 * (u - 1) * (u - 1);
    case Keys::Ease::Spring: return 1 - std::exp(-5 * u) * std::cos(15 * u) * (1 - u);
    default: return u;
    }
}

Keys Keys::operator-() const
{
    Keys other = *this;
    for (auto& key : other.keys) key.value = -key.value;
    return other;
}

double Keys::At(double time, double rest, double length, bool loops) const
{
    if (isConstant) return keys[0].value;
    if (loops) time -= std::floor(time / length) * length;
    // A loop has two more keys on each side; what does not begin at 0 has its rest before it.
    const int count = int(keys.size()), more = std::min(2, count), before = loops ? more : keys[0].time > 0,
        total = before + count + (loops ? more : 0);
    // Counts through the borrowed keys too: in a loop of 1, keys at 0 and 0.5 are seen at -1,
    // -0.5, 0, 0.5, 1 and 1.5, so the curve has no break where time wraps.
    auto key = [&](int i) -> Key {
        i -= before;
        if (i < 0 && !loops) return {0, rest, Ease::Flows};
        int round = i < 0 ? -1 : i >= count;
        auto k = keys[size_t(i - round * count)];
        return {k.time + round * length, k.value, k.ease};
    };
    int i = 0;
    while (i < total && key(i).time <= time) ++i;
    if (i == 0 || i == total) return key(i ? total - 1 : 0).value;
    auto a = key(i - 1), b = key(i);
    double h = b.time - a.time, u = (time - a.time) / h;
    if (b.ease != Ease::Flows) return a.value + (b.value - a.value) * Eased(b.ease, u);
    auto slope = [&](int j) -> double {
        if (j < 1 || j > total - 2) return 0;
        auto p = key(j - 1), q = key(j), r = key(j + 1);
        double h0 = q.time - p.time, h1 = r.time - q.time;
        if (h0 <= 0 || h1 <= 0) return 0;
        // Where the direction changes the slope is 0. Otherwise it leans to the flatter side,
        // which prevents overshooting: with even spacing, 1 and 3 give 1.5, not 2.
        double d0 = (q.value - p.value) / h0, d1 = (r.value - q.value) / h1;
        return d0 * d1 <= 0 ? 0 : 3 * (h0 + h1) / ((2 * h1 + h0) / d0 + (h1 + 2 * h0) / d1);
    };
    double m0 = slope(i - 1) * h, m1 = slope(i) * h, v = 1 - u;
    return a.value * (1 + 2 * u) * v * v + m0 * u * v * v + b.value * u * u * (3 - 2 * u) + m1 * u * u * (u - 1);
}
