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
};

const TextLayout& Text::Layout()
{
    Vec3 box = object->FullSize();
    if (!drawn || drawn->text != text || !(drawn->setting == *this) || !(drawn->box == box) || drawn->language != Fonts::language)
        drawn = std::make_shared<Drawn>(Drawn{text, Fonts::language, *this, box, TextLayout(text, *this, box)});
    return drawn->layout;
}

/// The whole text three times: shadow, outline, letters. Letter by letter, an outline would cover its neighbour.
void Text::Paint(Painter& painter)
{
    if (text.empty()) return;
    static const Material material{.shader = "text"};
    auto& layout = Layout();
    Vec3 size = object->FullSize(), middle{(0.5f - object->pivot.x) * size.x, (0.5f - object->pivot.y) * size.y};
    struct Sheet { std::vector<Vertex> corners; std::vector<std::uint16_t> triangles; };
    std::map<std::shared_ptr<Texture>, Sheet> pages;

    auto pass = [&](Vec3 shift, float grow, float soft, const Color* one) {
        for (auto& letter : layout.letters) {
            auto& picture = letter.face->Picture(letter.glyph);
            if (!picture.page) continue;
            auto& [corners, triangles] = pages[picture.page];
            if (corners.size() > 65000) continue;
            float pixels = letter.size * painter.pixelsPerUnit;     // an em on the screen
            float sharpness = 255 / 127.0f * Face::range * pixels / Face::base;
            float wider = grow * painter.pixelsPerUnit + letter.bold * pixels;
            Vec3 at = middle + letter.pen + shift;
            float left = at.x + picture.left * letter.size, bottom = at.y + picture.bottom * letter.size;
            float right = left + picture.width * letter.size, top = bottom + picture.height * letter.size;
            float leanLow = letter.slant * (bottom - at.y), leanHigh = letter.slant * (top - at.y);
            Color fill = one ? *one : color;
            if (!one && letter.hasColor) fill = letter.color, fill.a *= color.a;
            auto first = std::uint16_t(corners.size());
            corners.push_back({{left + leanLow, bottom}, picture.u, picture.v, fill, {sharpness, wider, soft}});
            corners.push_back({{right + leanLow, bottom}, picture.u + picture.uWidth, picture.v, fill, {sharpness, wider, soft}});
            corners.push_back({{right + leanHigh, top}, picture.u + picture.uWidth, picture.v + picture.vHeight, fill, {sharpness, wider, soft}});
            corners.push_back({{left + leanHigh, top}, picture.u, picture.v + picture.vHeight, fill, {sharpness, wider, soft}});
            for (int corner : {0, 1, 2, 0, 2, 3}) triangles.push_back(std::uint16_t(first + corner));
        }
    };
    auto faded = [&](Color c) { c.a *= color.a; return c; };
    if (!(shadow == Vec3())) {
        Color c = faded(shadowColor);
        pass(shadow, outline, shadowSoftness * painter.pixelsPerUnit, &c);
    }
    if (outline > 0) {
        Color c = faded(outlineColor);
        pass({}, outline, 0, &c);
    }
    pass({}, 0, 0, nullptr);
    for (auto& [page, sheet] : pages) painter.Mesh(page, sheet.corners, sheet.triangles, &material);
}
