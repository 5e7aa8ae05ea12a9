#include "kit/text/text.h"
#include "kit/draw/painter.h"
#include "kit/kit.h"

REGISTER(Text)

void Text::Bind(Binder& b)
{
    Painted::Bind(b);
    b("text", text)("size", size)("minSize", minSize)("maxSize", maxSize)("lineSpacing", lineSpacing)("wraps", wraps)("cuts", cuts)("tags", tags)
     ("bold", bold)("italic", italic)("align", align)("byInk", byInk)("language", language)("outline", outline)("outlineColor", outlineColor)
     ("shadow", shadow)("shadowColor", shadowColor)("shadowSoftness", shadowSoftness);
}

struct Text::Drawn {
    std::string text, language;
    TextSetting setting;
    Vec3 box;
    TextLayout layout;

    struct Look {                                   // all else that the triangles hang on
        float pixelsPerUnit, outline, shadowSoftness;
        Color color, outlineColor, shadowColor;
        Vec3 shadow, pivot;
        bool operator==(const Look&) const = default;
    } look{};
    std::vector<std::pair<std::shared_ptr<Texture>, MeshBuilder>> pages;
};

const TextLayout& Text::Layout()
{
    Vec3 box = object->FullSize();
    if (!drawn || drawn->text != text || !(drawn->setting == *this) || !(drawn->box == box) || drawn->language != Fonts::language)
        drawn = std::make_shared<Drawn>(Drawn{text, Fonts::language, *this, box, TextLayout(text, *this, box), {}, {}});
    return drawn->layout;
}

void Text::Paint(Painter& painter)
{
    if (text.empty()) return;
    static const Material material{.shader = "text"};
    Layout();
    Drawn::Look look{painter.pixelsPerUnit, outline, shadowSoftness, color, outlineColor, shadowColor, shadow, object->pivot};
    if (!(drawn->look == look)) drawn->look = look, BuildMesh();
    for (auto& [page, mesh] : drawn->pages) painter.Mesh(page, mesh, &material);
}

/// The whole text three times: shadow, outline, letters. Letter by letter, an outline would cover its neighbour.
void Text::BuildMesh()
{
    drawn->pages.clear();
    float pixelsPerUnit = drawn->look.pixelsPerUnit;
    Vec3 middle = (Vec3{0.5f, 0.5f} - object->pivot) * drawn->box;
    auto pass = [&](Vec3 shift, float grow, float soft, const Color* one) {
        for (auto& letter : drawn->layout.letters) {
            auto& picture = letter.face->Picture(letter.glyph);
            if (!picture.page) continue;
            auto page = std::find_if(drawn->pages.begin(), drawn->pages.end(), [&](auto& p) { return p.first == picture.page; });
            auto& mesh = page != drawn->pages.end() ? page->second : drawn->pages.emplace_back(picture.page, MeshBuilder()).second;
            float pixels = letter.size * pixelsPerUnit;             // an em on the screen
            float sharpness = 255 / 127.0f * Face::range * pixels / Face::base;
            float wider = grow * pixelsPerUnit + letter.bold * pixels;
            Vec3 at = middle + letter.pen + shift;
            float left = at.x + picture.left * letter.size, bottom = at.y + picture.bottom * letter.size;
            float right = left + picture.width * letter.size, top = bottom + picture.height * letter.size;
            float leanLow = letter.slant * (bottom - at.y), leanHigh = letter.slant * (top - at.y);
            Color fill = one ? *one : color;
            if (!one && letter.hasColor) fill = letter.color, fill.a *= color.a;
            mesh.AddQuad({{left + leanLow, bottom}, picture.u, picture.v, fill, {sharpness, wider, soft}},
                         {{right + leanLow, bottom}, picture.u + picture.uWidth, picture.v, fill, {sharpness, wider, soft}},
                         {{right + leanHigh, top}, picture.u + picture.uWidth, picture.v + picture.vHeight, fill, {sharpness, wider, soft}},
                         {{left + leanHigh, top}, picture.u, picture.v + picture.vHeight, fill, {sharpness, wider, soft}});
        }
    };
    auto faded = [&](Color c) { c.a *= color.a; return c; };
    if (!(shadow == Vec3())) {
        Color c = faded(shadowColor);
        pass(shadow, outline, shadowSoftness * pixelsPerUnit, &c);
    }
    if (outline > 0) {
        Color c = faded(outlineColor);
        pass({}, outline, 0, &c);
    }
    pass({}, 0, 0, nullptr);
}
