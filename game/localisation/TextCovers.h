#pragma once
#include "game/localisation/TextPlate.h"

/// What lies over a text's plate where the text would stand: an icon, a badge, a friend's paw.
class TextCovers {
public:
    /// The box is in the text's own space, and so is all below.
    TextCovers(const Text& text, const Image& plate, Rect box);

    bool Any() const { return std::find(std::begin(isCovered), std::end(isCovered), true) != std::end(isCovered); }
    /// Whether letters can stand there; their outermost edge may be touched.
    bool LeaveFree(Rect ink) const;
    /// The largest free rectangle of the box, if it can carry a text of that size.
    std::optional<Rect> LargestGap(float textSize) const;

private:
    static constexpr int columns = 48, rows = 12;
    bool IsFree(int column, int low, int top) const;
    Rect Cells(int left, int low, int right, int top) const;

    Rect box;
    bool isCovered[rows * columns] = {};                    // from below
};

/// What two rectangles share; of no or negative size when they are apart.
Rect Shared(Rect a, Rect b);
bool Overlap(Rect a, Rect b);
/// The rectangle in another space, as wide and high as it is there.
Rect Seen(Rect rect, const Transform& space);
/// Whether one object is the other, or above it.
bool IsAbove(const Object& upper, const Object& lower);
/// As large as it looks, in square units.
float SizeOf(const Image& image);
