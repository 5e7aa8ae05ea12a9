/*
 * Turns a text into one mesh of textured quads and keeps it until something it was made of
 * changes. Layout renews the letters' places; Paint then lists the passes and rebuilds the mesh
 * only if these, the middle, the scale or the generation of the glyph page differ. For each pass
 * Drawn::Add groups letters into pictures, and AddPicture makes a quad of each. Paint has to call
 * Layout first, since the rest works on what that leaves in drawn.
 */
#include "kit/text/text.h"
#include "kit/draw/painter.h"
#include "kit/kit.h"
#include "kit/text/glyphs.h"

REGISTER(Text)
REGISTER(Outline)
REGISTER(Shadow)

void Text::Bind(Binder& b)
{
    Painted::Bind(b);
    b("text", text)("size", size)("bestFit", bestFit)("minSize", minSize)("maxSize", maxSize)("lineSpacing", lineSpacing)
     ("wraps", wraps)("cuts", cuts)("tags", tags)("bold", bold)("italic", italic)("align", align)("byInk", byInk)
     ("language", language)("font", font)("outline", outline)("outlineColor", outlineColor)("shadow", shadow)
     ("shadowColor", shadowColor)("shadowSoftness", shadowSoftness);
}

void TextEffect::Bind(Binder& b) { b("color", color); }
void Outline::Bind(Binder& b) { TextEffect::Bind(b), b("width", width); }
void Shadow::Bind(Binder& b) { TextEffect::Bind(b), b("offset", offset)("softness", softness); }

/// Once over the whole text. Letter by letter, an outline would cover its neighbour.
struct Pass {
    Vec3 offset;
    float width = 0, softness = 0;                  // in units
    Color color;
    bool operator==(const Pass&) const = default;
};

// Holds two keys: the members down to the box decide whether the layout still stands, those from
// passes to generation whether the mesh does. So a change of outline or shadow rebuilds the mesh
// without laying out the text again.
struct Text::Drawn {
    std::string text, language;
    TextSetting setting;
    Vec3 box;
    TextLayout layout;

    // What its mesh was made of:
    std::vector<Pass> passes;
    Vec3 middle;                                    // of the box, from the pivot
    float pixelsPerUnit = 0;
    int generation = 0;
    MeshBuilder mesh;

    void Add(const Pass& pass, bool isLast);
    void AddPicture(const Glyphs::Picture& picture, const TextLayout::Letter& letter, const Pass& pass, bool isLast);
};

const TextLayout& Text::Layout()
{
    Vec3 box = object->FullSize();
    // Only the TextSetting part of this object is compared. A fresh Drawn has no passes, while
    // FindPasses gives at least one, so Paint can't take its empty mesh for a finished one.
    if (!drawn || drawn->text != text || !(drawn->setting == *this) || !(drawn->box == box) || drawn->language != Fonts::language)
        drawn = std::make_shared<Drawn>(Drawn{text, Fonts::language, *this, box, TextLayout(text, *this, box)});
    return drawn->layout;
}

/// From back to front: each effect lies behind all that was there before.
static void FindPasses(const Text& text, std::vector<Pass>& passes)
{
    passes.assign(1, {.color = text.color});
    float width = 0;
    Vec3 at;
    // Width and offset add up from one effect to the next, softness doesn't. An outline of 2 and
    // then a shadow at (0, -3) give, from the back: the shadow, 2 wider at (0, -3); the outline, 2
    // wider in place; the letters.
    auto add = [&](Vec3 offset, float wider, float softness, Color color) {
        width += wider, at = at + offset;
        color.a *= text.color.a;
        passes.insert(passes.begin(), {at, width, softness, color});
    };
    if (text.outline > 0) add({}, text.outline, 0, text.outlineColor);
    if (!(text.shadow == Vec3())) add(text.shadow, 0, text.shadowSoftness, text.shadowColor);
    for (auto& component : text.object->Components())
        if (auto* effect = dynamic_cast<TextEffect*>(component.get()); effect && effect->IsEnabled())
            add(effect->Offset(), effect->Width(), effect->Softness(), effect->color);
}

void Text::Paint(Painter& painter)
{
    if (text.empty()) return;
    Layout();
    Vec3 size = drawn->box, middle{(0.5f - object->pivot.x) * size.x, (0.5f - object->pivot.y) * size.y};
    static std::vector<Pass> passes;
    FindPasses(*this, passes);
    bool isSame = drawn->passes == passes && drawn->middle == middle && drawn->pixelsPerUnit == painter.pixelsPerUnit
        && drawn->generation == Glyphs::Generation();
    for (int tries = 0; !isSame && tries < 2; ++tries) {            // again, if the page was full on the way
        // The generation is noted before the build: if finding pictures starts a new one, corners
        // added earlier may point at the wrong places. Should that happen in the second try, too,
        // the older number stays and the next Paint builds again.
        drawn->passes = passes, drawn->middle = middle, drawn->pixelsPerUnit = painter.pixelsPerUnit, drawn->generation = Glyphs::Generation();
        drawn->mesh.Clear();
        for (auto& pass : passes) drawn->Add(pass, &pass == &passes.back());
        isSame = drawn->generation == Glyphs::Generation();
    }
    static const Material material{.shader = "text"};
    painter.Mesh(Glyphs::Page(), drawn->mesh, &material);
}

/// Where they overlap, so much wider than they are, something that can be seen through would show it.
static bool Overlap(const TextLayout::Letter& a, const TextLayout::Letter& b, float wider)
{
    // A joined picture is drawn with its first letter's size, weight, slant and colour, so only
    // letters that share these may join.
    bool areAlike = a.size == b.size && a.bold == b.bold && a.slant == b.slant && a.hasColor == b.hasColor && a.color == b.color;
    Rect inkA = a.face->Ink(a.glyph), inkB = b.face->Ink(b.glyph);
    if (!areAlike || inkA.width <= 0 || inkB.width <= 0) return false;
    Vec3 way = (b.pen - a.pen) * (1 / a.size);
    // Both letters grow towards each other, hence twice: at size 20, 2 units wider are 0.1 em
    // each, 0.2 em together.
    float room = 2 * (wider / a.size + a.bold);
    return inkB.x + way.x < inkA.x + inkA.width + room && inkA.x < inkB.x + way.x + inkB.width + room &&
           inkB.y + way.y < inkA.y + inkA.height + room && inkA.y < inkB.y + way.y + inkB.height + room;
}

void Text::Drawn::Add(const Pass& pass, bool isLast)
{
    constexpr float longest = 24;                   // ems; what finds room in the texture
    static std::vector<Glyphs::Part> word;
    auto& letters = layout.letters;
    for (size_t i = 0, next; i < letters.size(); i = next) {
        next = i + 1;
        // Each letter is tested against the one just before it, so a chain of overlaps becomes one
        // picture. In an opaque pass overlaps don't show, and each letter keeps its own.
        while (pass.color.a < 1 && next < letters.size() && letters[next].pen.x - letters[i].pen.x < longest * letters[i].size &&
               Overlap(letters[next - 1], letters[next], pass.width + pass.softness / 2)) ++next;
        auto& letter = letters[i];
        word.clear();
        for (size_t part = i; part < next; ++part) {
            Vec3 way = (letters[part].pen - letter.pen) * (1 / letter.size);
            word.push_back({letters[part].face, letters[part].glyph, way.x, way.y});
        }
        AddPicture(next == i + 1 ? Glyphs::Find(*letter.face, letter.glyph) : Glyphs::Find(word), letter, pass, isLast);
    }
}

void Text::Drawn::AddPicture(const Glyphs::Picture& picture, const TextLayout::Letter& letter, const Pass& pass, bool isLast)
{
    auto [uv, place] = picture;
    if (uv.width <= 0) return;
    float pixels = letter.size * pixelsPerUnit;     // an em on the screen
    // Reach is how many screen pixels an edge may move outwards in the field. Were base 32 and
    // range 8, an em of 64 pixels would give a sharpness of 16 and a reach of 16 - 2 - 1 = 13; a
    // width of 4 pixels then leaves up to 2 * 9 = 18 for softness.
    float sharpness = Glyphs::range * pixels / Glyphs::base, reach = sharpness - pixels / Glyphs::base - 1;
    float wider = std::clamp(pass.width * pixelsPerUnit + letter.bold * pixels, 0.0f, std::max(reach, 0.0f));
    float soft = std::clamp(pass.softness * pixelsPerUnit, 0.0f, 2 * std::max(reach - wider, 0.0f));

    // The field reaches further than most letters need; and at its very edge its neighbour in the texture would show.
    float spare = std::max(0.5f, std::floor((reach - wider - soft / 2) * Glyphs::base / pixels)), rim = spare / Glyphs::base;
    // The same strip is cut from the texture, in texels, and from the quad, in ems, so the picture
    // keeps its scale.
    uv = {uv.x + spare, uv.y + spare, uv.width - 2 * spare, uv.height - 2 * spare};
    Vec3 pen = middle + letter.pen + pass.offset;
    float left = pen.x + (place.x + rim) * letter.size, right = pen.x + (place.x + place.width - rim) * letter.size;
    float low = (place.y + rim) * letter.size, high = (place.y + place.height - rim) * letter.size;
    float leanLow = letter.slant * low, leanHigh = letter.slant * high;

    Color color = pass.color;
    // Tags colour the letters themselves, not the effects behind them; a tagged letter still fades
    // with its text.
    if (isLast && letter.hasColor) color = letter.color, color.a *= pass.color.a;
    auto corner = [&](float x, float y, float u, float v) { return Vertex{{x, pen.y + y}, u, v, color, {sharpness, wider, soft}}; };
    mesh.AddQuad(corner(left + leanLow, low, uv.x, uv.y), corner(right + leanLow, low, uv.x + uv.width, uv.y),
                 corner(right + leanHigh, high, uv.x + uv.width, uv.y + uv.height), corner(left + leanHigh, high, uv.x, uv.y + uv.height));
}
