#pragma once
#include "kit/scene/values.h"
#include <memory>

class Face;
class Texture;

/// The glyphs in the graphics card's memory: one texture, on which each is a field of distances to its edge. So one
/// drawing serves all sizes, outlines and shadows. It grows as glyphs are asked for.
class Glyphs {
public:
    /// A part of the texture, in its pixels, and where it stands from the pen, in ems. Empty for blanks.
    struct Picture { Rect uv, place; };
    static const Picture& Find(Face& face, unsigned glyph);

    static const std::shared_ptr<Texture>& Page();
    static int Generation();                        // another number when the texture was full and a new one has begun

    static constexpr int base = 64, range = 12;     // pixels an em, and how far around its edge a field knows the distance
};
