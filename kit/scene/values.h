#pragma once
#include <cmath>
#include <limits>
#include <memory>
#include <string>

struct Vec3 {
    float x = 0, y = 0, z = 0;
    friend Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend Vec3 operator*(Vec3 a, float f) { return {a.x * f, a.y * f, a.z * f}; }
    friend Vec3 operator*(Vec3 a, Vec3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
    float Length() const { return std::sqrt(x * x + y * y + z * z); }
    /// Closer than 0.00001 is the same place.
    friend bool operator==(Vec3 a, Vec3 b) { return (a - b).Length() < 1e-5f; }
};

/// An axis that a motion leaves alone: Move(bar, {Same, 80}, 1).
inline constexpr float Same = std::numeric_limits<float>::quiet_NaN();
#ifdef __FAST_MATH__
#error "Same is not a number, and -ffast-math knows none"
#endif

/// The wish, but what is to stay the Same as it is now.
inline Vec3 Wish(Vec3 wish, Vec3 now)
{
    auto axis = [](float wish, float now) { return std::isnan(wish) ? now : wish; };
    return {axis(wish.x, now.x), axis(wish.y, now.y), axis(wish.z, now.z)};
}

/// Where an object hangs on its parent's rectangle, in fractions from the lower left corner: on a point, or between two,
/// and then it grows with the parent. Templates may use words: "center", "top left", "fill", "fill top".
struct Anchor { Vec3 min{0.5f, 0.5f}, max{0.5f, 0.5f}; };

/// The nearest whole number; halves go to the even neighbour.
inline int Round(float number) { return int(std::nearbyint(number)); }

/// A rectangle by its lower left corner and its size.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;
    bool Contains(Vec3 point) const { return point.x >= x && point.y >= y && point.x < x + width && point.y < y + height; }
    Vec3 Middle() const { return {x + width / 2, y + height / 2}; }
};

/// Any number between two. A template that names only one means exactly that.
struct Range { float from = 0, to = 0; };

struct Color {
    float r = 1, g = 1, b = 1, a = 1;
    friend bool operator==(const Color&, const Color&) = default;
};

struct Picture;
struct Recording;

/// A packaged picture, known by its name; empty when the template sets none. Who holds it keeps it in memory.
struct Sprite {
    std::string name;
    std::shared_ptr<const Picture> picture;         // none when no such picture is packed
    explicit operator bool() const { return !name.empty(); }
    bool operator==(const Sprite&) const = default;
};

/// A packaged sound, known by its name, and its exact length.
struct Clip {
    std::string name;
    float seconds = 0;
    std::shared_ptr<const Recording> recording;
    explicit operator bool() const { return !name.empty(); }
    bool operator==(const Clip&) const = default;
};

/// A packaged file of any kind, known by its path. When a template of a pack names it, it is looked for there first.
struct PackedFile {
    std::string name;
    std::shared_ptr<const class Pack> pack;
    PackedFile(const char* name = "") : name(name) {}
    explicit operator bool() const { return !name.empty(); }
};
