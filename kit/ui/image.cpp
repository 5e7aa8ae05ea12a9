/*
 * Draws a rectangle plain, as a whole picture, in slices, in tiles or in part. The first two go
 * straight to the painter; for the others Paint empties one shared mesh, an Add method fills it,
 * and Paint hands it over with the picture's texture. The Add methods therefore count on an empty
 * mesh, and AddSector even numbers its corners from 0.
 */
#include "kit/ui/image.h"
#include "kit/files/pack.h"
#include "kit/kit.h"

REGISTER(Image)

void Image::Bind(Binder& b)
{
    Painted::Bind(b);
    b("sprite", sprite)("kind", kind)("keepsAspect", keepsAspect)("amount", amount)("fill", fill)("start", start)("pieceScale", pieceScale)
     ("shader", material.shader)("numbers", material.numbers)("colors", material.colors);
}

void Image::SetNativeSize()
{
    if (!sprite.picture) return;
    // Only the difference is added, since size and FullSize may differ: with size 20, a full size
    // of 120 and a picture of 64, size becomes -36.
    object->size = object->size + sprite.picture->size - object->FullSize();
}

static MeshBuilder mesh;                            // used again, so that a frame needs no new memory

void Image::Paint(Painter& painter)
{
    Rect area = Area();
    if (sprite && !sprite.picture) return;          // said when it was not found
    auto* own = material.shader.empty() ? nullptr : &material;
    mesh.Clear();
    if (!sprite) {
        static const Picture plain{.size = {1, 1}, .inked = {0, 0, 1, 1}, .uv = {0, 0, 1, 1}};
        return painter.Draw(plain, area, color, own);
    }
    auto& picture = *sprite.picture;
    if (keepsAspect) {
        // The smaller ratio fits both ways: a picture of 200 x 100 on 100 x 100 gets 0.5, so 100 x
        // 50, moved up by 25.
        float scale = std::min(area.width / picture.size.x, area.height / picture.size.y);
        float width = picture.size.x * scale, height = picture.size.y * scale;
        area = {area.x + (area.width - width) / 2, area.y + (area.height - height) / 2, width, height};
    }
    switch (kind) {
    case Kind::Simple: return painter.Draw(picture, area, color, own);
    case Kind::Sliced: AddSlices(picture, area); break;
    case Kind::Tiled: AddTiles(picture, area); break;
    case Kind::Filled: AddFilled(picture, area); break;
    }
    painter.Mesh(picture.texture, mesh, own);
}

/// The corners keep their size, the edges stretch one way, the middle both.
void Image::AddSlices(const Picture& picture, Rect area) const
{
    struct Line { float part, place; };             // a line between slices: in the picture, on the rectangle
    auto lines = [&](float low, float high, float whole, float from, float length) {
        // Rims too large for the rectangle shrink together: 30 and 30 on a length of 40 get 40 /
        // 60, so 20 each and no middle. The small floor avoids a division by zero where there is
        // no border.
        float scale = std::min(pieceScale, length / std::max(1e-3f, low + high));
        return std::array{Line{0, from}, Line{low / whole, from + low * scale},
            Line{1 - high / whole, from + length - high * scale}, Line{1, from + length}};
    };
    auto& border = picture.border;
    auto columns = lines(border.left, border.right, picture.size.x, area.x, area.width),
        rows = lines(border.bottom, border.top, picture.size.y, area.y, area.height);
    for (size_t row = 0; row < 3; ++row)
        for (size_t column = 0; column < 3; ++column) {
            auto &left = columns[column], &right = columns[column + 1], &bottom = rows[row], &top = rows[row + 1];
            mesh.AddPicture(picture, {left.place, bottom.place, right.place - left.place, top.place - bottom.place}, color,
                            {left.part, bottom.part, right.part - left.part, top.part - bottom.part});
        }
}

void Image::AddTiles(const Picture& picture, Rect area) const
{
    float width = picture.size.x * pieceScale, height = picture.size.y * pieceScale;
    // A step of 0 would keep the loops below from ending.
    if (width < 1 || height < 1) return;
    for (float y = 0; y < area.height - 0.01f; y += height)
        for (float x = 0; x < area.width - 0.01f; x += width) {
            // The last tile is cut, not squeezed: tiles of 30 on a width of 100 leave 10, which
            // shows the left third of the picture. There the lap is 0, so nothing passes the
            // rectangle.
            float w = std::min(width, area.width - x), h = std::min(height, area.height - y);
            float lap = std::min(1.0f, area.width - x - w);                     // the next one lies over its soft edge
            mesh.AddPicture(picture, {area.x + x, area.y + y, w + lap, h}, color, {0, 0, w / width, h / height});
        }
}

void Image::AddFilled(const Picture& picture, Rect area) const
{
    float part = std::clamp(amount, 0.0f, 1.0f), rest = 1 - part;
    if (part == 0) return;
    // The same fractions choose the place and the part of the picture, so it is uncovered and not
    // stretched. Left at 0.25 on a width of 200 shows the last quarter, 50 wide from 150.
    auto add = [&](Rect shown) {
        mesh.AddPicture(picture, {area.x + shown.x * area.width, area.y + shown.y * area.height, shown.width * area.width,
            shown.height * area.height}, color, shown);
    };
    switch (fill) {
    case Fill::Right: return add({0, 0, part, 1});
    case Fill::Left: return add({rest, 0, part, 1});
    case Fill::Up: return add({0, 0, 1, part});
    case Fill::Down: return add({0, rest, 1, part});
    case Fill::Clockwise: return AddSector(picture, area, -360 * part);
    case Fill::Anticlockwise: return AddSector(picture, area, 360 * part);
    }
}

/// A fan from the middle to the rim, with a point at each corner that it passes.
void Image::AddSector(const Picture& picture, Rect area, float sweep) const
{
    static MeshBuilder whole;
    whole.Clear();
    whole.AddPicture(picture, area, color);
    if (whole.corners.empty()) return;
    auto &low = whole.corners[0], &high = whole.corners[2];
    constexpr float degree = 3.14159265f / 180;
    // The picture's corners may span less than the area; a middle outside them would give
    // distances below zero to the rim.
    Vec3 middle{std::clamp(area.Middle().x, low.place.x, high.place.x), std::clamp(area.Middle().y, low.place.y, high.place.y)};

    // The fan begins at 0 and ends at the sweep; the last four places take the corners. A
    // clockwise quarter from 90 over a square stops at 0, 45 and 90: top, corner, right. The next
    // corner, at 135, ends the loop.
    std::array stops{0.0f, std::abs(sweep), 360.0f, 360.0f, 360.0f, 360.0f};      // degrees on the way
    for (size_t i = 0; i < 4; ++i) {
        Vec3 corner = whole.corners[i].place - middle;
        float way = (std::atan2(corner.y, corner.x) / degree - start) * (sweep < 0 ? -1.0f : 1.0f);
        // Brings the way into one turn: the corner at 135 degrees, clockwise from 90, is at -45
        // and so at 315.
        stops[i + 2] = way - std::floor(way / 360) * 360;
    }
    std::sort(stops.begin(), stops.end());

    auto add = [&](Vec3 at) {                       // mixed from the corners of the whole
        float x = (at.x - low.place.x) / (high.place.x - low.place.x), y = (at.y - low.place.y) / (high.place.y - low.place.y);
        mesh.corners.push_back({at, std::lerp(low.u, high.u, x), std::lerp(low.v, high.v, y), color,
                                {std::lerp(low.extra[0], high.extra[0], x), std::lerp(low.extra[1], high.extra[1], y)}});
    };
    add(middle);
    for (float stop : stops) {
        if (stop > std::abs(sweep)) break;
        float angle = (start + (sweep < 0 ? -stop : stop)) * degree, x = std::cos(angle), y = std::sin(angle);
        // The way to the side that this direction meets, and below it to the top or bottom; the
        // nearer one is the rim. At 45 degrees with 50 sideways and 20 upwards these are 70.7 and
        // 28.3, so the top is met.
        float sideways = x > 0 ? (high.place.x - middle.x) / x : x < 0 ? (low.place.x - middle.x) / x : 1e9f;
        float upwards = y > 0 ? (high.place.y - middle.y) / y : y < 0 ? (low.place.y - middle.y) / y : 1e9f;
        add(middle + Vec3{x, y} * std::min(sideways, upwards));
        // The middle and the first rim point make no triangle yet; from then on each point closes
        // one with the point before it.
        if (auto last = mesh.corners.size() - 1; last > 1)
            for (size_t corner : {size_t(0), last - 1, last}) mesh.triangles.push_back(std::uint16_t(corner));
    }
}
