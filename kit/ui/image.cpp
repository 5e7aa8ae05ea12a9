#include "kit/ui/image.h"
#include "kit/draw/painter.h"
#include "kit/files/pack.h"
#include "kit/kit.h"

REGISTER(Image)

void Image::Bind(Binder& b)
{
    Painted::Bind(b);
    b("sprite", sprite)("kind", kind)("keepsAspect", keepsAspect)("amount", amount)("fill", fill)("start", start)("pieceScale", pieceScale);
}

void Image::SetNativeSize()
{
    if (!sprite.picture) return;
    object->size = object->size + sprite.picture->size - object->FullSize();
}

/// A part of a picture, by fractions of its whole, on a part of a rectangle.
struct Part { float u0, v0, u1, v1; Rect on; };

/// Only what the texture holds of it is drawn: the rim that was cut off is clear.
static void Put(Painter& painter, const Picture& picture, Part part, Color color, const std::shared_ptr<const Material>& material)
{
    float inkLeft = picture.inked.x / picture.size.x, inkRight = inkLeft + picture.inked.width / picture.size.x;
    float inkBottom = picture.inked.y / picture.size.y, inkTop = inkBottom + picture.inked.height / picture.size.y;
    float u0 = std::max(part.u0, inkLeft), u1 = std::min(part.u1, inkRight), v0 = std::max(part.v0, inkBottom), v1 = std::min(part.v1, inkTop);
    if (u0 >= u1 || v0 >= v1) return;
    auto x = [&](float u) { return part.on.x + (u - part.u0) / (part.u1 - part.u0) * part.on.width; };
    auto y = [&](float v) { return part.on.y + (v - part.v0) / (part.v1 - part.v0) * part.on.height; };
    auto u = [&](float f) { return picture.uv.x + (f - inkLeft) / (inkRight - inkLeft) * picture.uv.width; };
    auto v = [&](float f) { return picture.uv.y + (f - inkBottom) / (inkTop - inkBottom) * picture.uv.height; };
    const Vertex corners[] = {{{x(u0), y(v0)}, u(u0), v(v0), color}, {{x(u1), y(v0)}, u(u1), v(v0), color},
                              {{x(u1), y(v1)}, u(u1), v(v1), color}, {{x(u0), y(v1)}, u(u0), v(v1), color}};
    static constexpr std::uint16_t triangles[] = {0, 1, 2, 0, 2, 3};
    painter.Mesh(picture.texture, corners, triangles, material);
}

void Image::Paint(Painter& painter)
{
    Rect area = Area();
    if (sprite && !sprite.picture) return;          // said when it was not found
    if (!sprite) {
        const Vertex corners[] = {{{area.x, area.y}, 0, 0, color}, {{area.x + area.width, area.y}, 0, 0, color},
                                  {{area.x + area.width, area.y + area.height}, 0, 0, color}, {{area.x, area.y + area.height}, 0, 0, color}};
        static constexpr std::uint16_t triangles[] = {0, 1, 2, 0, 2, 3};
        return painter.Mesh({}, corners, triangles, material);
    }
    auto& picture = *sprite.picture;
    if (keepsAspect) {
        float scale = std::min(area.width / picture.size.x, area.height / picture.size.y);
        float width = picture.size.x * scale, height = picture.size.y * scale;
        area = {area.x + (area.width - width) / 2, area.y + (area.height - height) / 2, width, height};
    }
    switch (kind) {
    case Kind::Simple: return painter.Draw(picture, area, color, material);
    case Kind::Sliced: return PaintSliced(painter, picture, area);
    case Kind::Tiled: return PaintTiled(painter, picture, area);
    case Kind::Filled: return PaintFilled(painter, picture, area);
    }
}

/// The corners keep their size, the edges stretch one way, the middle both.
void Image::PaintSliced(Painter& painter, const Picture& picture, Rect area) const
{
    auto& border = picture.border;
    auto lines = [&](float low, float high, float whole, float from, float length) {
        float shrink = std::min(1.0f, length / std::max(1e-3f, (low + high) * pieceScale)) * pieceScale;
        using Line = std::pair<float, float>;       // in the picture, on the rectangle
        return std::array{Line{0, from}, Line{low / whole, from + low * shrink}, Line{1 - high / whole, from + length - high * shrink}, Line{1, from + length}};
    };
    auto x = lines(border.left, border.right, picture.size.x, area.x, area.width), y = lines(border.bottom, border.top, picture.size.y, area.y, area.height);
    for (size_t row = 0; row < 3; ++row)
        for (size_t column = 0; column < 3; ++column) {
            auto [u0, x0] = x[column];
            auto [u1, x1] = x[column + 1];
            auto [v0, y0] = y[row];
            auto [v1, y1] = y[row + 1];
            if (u1 > u0 && v1 > v0 && x1 > x0 && y1 > y0) Put(painter, picture, {u0, v0, u1, v1, {x0, y0, x1 - x0, y1 - y0}}, color, material);
        }
}

void Image::PaintTiled(Painter& painter, const Picture& picture, Rect area) const
{
    float width = picture.size.x * pieceScale, height = picture.size.y * pieceScale;
    for (float y = 0; y < area.height - 0.01f; y += height)
        for (float x = 0; x < area.width - 0.01f; x += width) {
            float w = std::min(width, area.width - x), h = std::min(height, area.height - y);
            Put(painter, picture, {0, 0, w / width, h / height, {area.x + x, area.y + y, w, h}}, color, material);
        }
}

void Image::PaintFilled(Painter& painter, const Picture& picture, Rect area) const
{
    float part = std::clamp(amount, 0.0f, 1.0f);
    if (part == 0) return;
    switch (fill) {
    case Fill::Right: return Put(painter, picture, {0, 0, part, 1, {area.x, area.y, area.width * part, area.height}}, color, material);
    case Fill::Left: return Put(painter, picture, {1 - part, 0, 1, 1, {area.x + area.width * (1 - part), area.y, area.width * part, area.height}}, color, material);
    case Fill::Up: return Put(painter, picture, {0, 0, 1, part, {area.x, area.y, area.width, area.height * part}}, color, material);
    case Fill::Down: return Put(painter, picture, {0, 1 - part, 1, 1, {area.x, area.y + area.height * (1 - part), area.width, area.height * part}}, color, material);
    default: break;
    }
    // A fan from the middle, with a point at each corner that it passes.
    constexpr float degree = 3.14159265f / 180;
    std::vector<Vertex> corners;
    std::vector<std::uint16_t> triangles;
    auto add = [&](float fx, float fy) {            // fractions of the whole picture
        float inkLeft = picture.inked.x / picture.size.x, inkBottom = picture.inked.y / picture.size.y;
        float u = picture.uv.x + (fx - inkLeft) / (picture.inked.width / picture.size.x) * picture.uv.width;
        float v = picture.uv.y + (fy - inkBottom) / (picture.inked.height / picture.size.y) * picture.uv.height;
        corners.push_back({{area.x + fx * area.width, area.y + fy * area.height}, u, v, color});
    };
    add(0.5f, 0.5f);
    float way = fill == Fill::Clockwise ? -1.0f : 1.0f, sweep = 360 * part;
    for (float turned = 0;; turned = std::min(sweep, std::floor(turned / 15 + 1) * 15)) {
        float angle = (start + way * turned) * degree, x = std::cos(angle), y = std::sin(angle), reach = 0.5f / std::max(std::abs(x), std::abs(y));
        add(0.5f + x * reach, 0.5f + y * reach);
        if (turned >= sweep) break;
    }
    for (size_t i = 2; i < corners.size(); ++i) triangles.insert(triangles.end(), {0, std::uint16_t(i - 1), std::uint16_t(i)});
    painter.Mesh(picture.texture, corners, triangles, material);
}
