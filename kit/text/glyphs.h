#pragma once
#include "kit/scene/values.h"
#include <memory>
#include <vector>

class Face;
class Texture;

/// The glyphs in the graphics card's memory: one texture, on which each is a field of distances to its edge. So one
/// drawing serves all sizes, outlines and shadows. It grows as glyphs are asked for.
class Glyphs {
public:
    /// A part of the texture, in its pixels, and where it stands from the pen, in ems. Empty for blanks.
    struct Picture { Rect uv, place; };
    static const Picture& Find(Face& face, unsigned glyph);

    struct Part { Face* face; unsigned glyph; float x, y; };        // its pen, in ems from that of the first
    /// Several in one picture: so that a word that can be seen through has no seams where its letters overlap.
    static const Picture& Find(const std::vector<Part>& word);

    static const std::shared_ptr<Texture>& Page();
    static int Generation();                        // another number when the texture was full and a new one has begun

    static constexpr int base = 64, range = 12;     // pixels an em, and how far around its edge a field knows the distance
};
