#pragma once
#include "kit/kit.h"

/// What is known of a picture that texts stand on or beside. All of it in fractions of the picture, from its lower left corner.
struct TextPlate {
    static constexpr int cells = 64;                        // each way

    Rect core;                                              // where texts may stand: no rim, shadow or ornament
    std::vector<bool> ink;                                  // its opaque cells, rows from below; none: nobody knows them
    std::string map;                                        // 32 x 32 letters, rows from below: 'a' belongs to the first of the areas
    std::vector<Rect> areas;                                // on a picture with several fields; each text keeps to its own

    /// The area on which most of a text lies, if it is so high and twice as wide; else the core. All in the image's own space.
    Rect FreeFor(const Image& image, Rect text, float height) const;

    /// None for pictures that are stretched in parts, and for those that keep away from texts.
    static const TextPlate* Of(const Image& image);
    /// The rectangle that it takes up on the image, from the object's pivot.
    static Rect DrawnArea(const Image& image);

    bool HasInk(int column, int row) const { return !ink.empty() && ink[size_t(row * cells + column)]; }
    /// At a place in the image's own space.
    bool HasInkAt(const Image& image, Vec3 place) const;
};
