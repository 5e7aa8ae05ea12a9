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
    b("text", text)("size", size)("bestFit", bestFit)("minSize", minSize)("maxSize", maxSize)("lineSpacing", lineSpacing)("wraps", wraps)("cuts", cuts)("tags", tags)
     ("bold", bold)("italic", italic)("align", align)("byInk", byInk)("language", language)("outline", outline)("outlineColor", outlineColor)
     ("shadow", shadow)("shadowColor", shadowColor)("shadowSoftness", shadowSoftness);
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
};

const TextLayout& Text::Layout()
{
    Vec3 box = object->FullSize();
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
    auto add = [&](Vec3 offset, float wider, float softness, Color color) {
        width += wider, at = at + offset;
        color.a *= text.color.a;
        passes.insert(passes.begin(), {at, width, softness, color});
    };
    if (text.outline > 0) add({}, text.outline, 0, text.outlineColor);
    if (!(text.shadow == Vec3())) add(text.shadow, 0, text.shadowSoftness, text.shadowColor);
    for (auto& component : text.object->Components())
        if (auto* effect = dynamic_cast<TextEffect*>(component.get()); effect && effect->IsEnabled()) add(effect->Offset(), effect->Width(), effect->Softness(), effect->color);
}

void Text::Paint(Painter& painter)
{
    if (text.empty()) return;
    Layout();
    Vec3 size = drawn->box, middle{(0.5f - object->pivot.x) * size.x, (0.5f - object->pivot.y) * size.y};
    static std::vector<Pass> passes;
    FindPasses(*this, passes);
    bool isSame = drawn->passes == passes && drawn->middle == middle && drawn->pixelsPerUnit == painter.pixelsPerUnit && drawn->generation == Glyphs::Generation();
    for (int tries = 0; !isSame && tries < 2; ++tries) {            // again, if the page was full on the way
        drawn->passes = passes, drawn->middle = middle, drawn->pixelsPerUnit = painter.pixelsPerUnit, drawn->generation = Glyphs::Generation();
        drawn->mesh.Clear();
        for (auto& pass : passes) drawn->Add(pass, &pass == &passes.back());
        isSame = drawn->generation == Glyphs::Generation();
    }
    static const Material material{.shader = "text"};
    painter.Mesh(Glyphs::Page(), drawn->mesh, &material);
}

void Text::Drawn::Add(const Pass& pass, bool isLast)
{
    for (auto& letter : layout.letters) {
        auto [uv, place] = Glyphs::Find(*letter.face, letter.glyph);
        if (uv.width <= 0) continue;
        float pixels = letter.size * pixelsPerUnit;                 // an em on the screen
        float sharpness = Glyphs::range * pixels / Glyphs::base;
        float wider = pass.width * pixelsPerUnit + letter.bold * pixels, soft = pass.softness * pixelsPerUnit;

        // The field reaches further than most letters need.
        float spare = std::floor(Glyphs::range - (wider + soft / 2 + 1) * Glyphs::base / pixels), rim = std::max(spare, 0.0f) / Glyphs::base;
        uv = {uv.x + rim * Glyphs::base, uv.y + rim * Glyphs::base, uv.width - 2 * rim * Glyphs::base, uv.height - 2 * rim * Glyphs::base};
        Vec3 pen = middle + letter.pen + pass.offset;
        float left = pen.x + (place.x + rim) * letter.size, right = pen.x + (place.x + place.width - rim) * letter.size;
        float low = (place.y + rim) * letter.size, high = (place.y + place.height - rim) * letter.size;
        float leanLow = letter.slant * low, leanHigh = letter.slant * high;

        Color color = pass.color;
        if (isLast && letter.hasColor) color = letter.color, color.a *= pass.color.a;
        auto corner = [&](float x, float y, float u, float v) { return Vertex{{x, pen.y + y}, u, v, color, {sharpness, wider, soft}}; };
        mesh.AddQuad(corner(left + leanLow, low, uv.x, uv.y), corner(right + leanLow, low, uv.x + uv.width, uv.y),
                     corner(right + leanHigh, high, uv.x + uv.width, uv.y + uv.height), corner(left + leanHigh, high, uv.x, uv.y + uv.height));
    }
}
