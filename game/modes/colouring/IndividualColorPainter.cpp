#include "game/modes/colouring/IndividualColorPainter.h"
#include "kit/draw/texture.h"
#include "kit/files/pack.h"
#include "kit/ui/image.h"

REGISTER(IndividualColorPainter)

static constexpr int tileSize = 120, seam = 2;             // they overlap, or what lies behind would shine through between them

static Pixels Cut(const Pixels& from, int x, int y, int width, int height)
{
    Pixels part(width, height);
    for (int row = 0; row < height; ++row) std::copy_n(from.At(x, y + row), size_t(width) * 4, part.At(0, row));
    return part;
}

Sprite IndividualColorPainter::AddPicture(const char* name, Pixels pixels, int x, int y)
{
    Object& shown = object->AddChild(name);
    shown.size = {float(pixels.width), float(pixels.height)};
    shown.position = {x + (pixels.width - map.width) / 2.0f, y + (pixels.height - map.height) / 2.0f};
    auto& image = shown.Add<Image>();
    image.takesTaps = false;
    return image.sprite = MakeSprite(name, std::move(pixels));
}

void IndividualColorPainter::Show(Pixels drawn)
{
    map = std::move(drawn);
    object->size = {float(map.width), float(map.height)};
    paint = Pixels(map.width, map.height);
    Pixels lines(map.width, map.height);
    for (size_t i = 0; i < map.rgba.size(); i += 4) {
        std::fill_n(&paint.rgba[i], 3, 255), paint.rgba[i + 3] = map.rgba[i] ? 255 : 0;
        lines.rgba[i] = 0x4a, lines.rgba[i + 1] = 0x2f, lines.rgba[i + 2] = 0x5e, lines.rgba[i + 3] = map.rgba[i + 1];
    }
    for (int y = 0; y < map.height; y += tileSize)
        for (int x = 0; x < map.width; x += tileSize) {
            auto part = Cut(paint, x, y, std::min(tileSize + seam, map.width - x), std::min(tileSize + seam, map.height - y));
            bool isClear = true;
            for (size_t i = 3; i < part.rgba.size(); i += 4) isClear = isClear && !part.rgba[i];
            if (!isClear) tiles.push_back({x, y, AddPicture("Paint", std::move(part), x, y)});
        }
    AddPicture("Lines", std::move(lines), 0, 0);
}

Vec3 IndividualColorPainter::Pixel(Vec3 world) const
{
    return object->ToWorld().Inverse() * world + Vec3{map.width / 2.0f, map.height / 2.0f};
}

int IndividualColorPainter::RegionAt(Vec3 world) const
{
    Vec3 at = Pixel(world);
    if (at.x < 0 || at.y < 0 || at.x >= float(map.width) || at.y >= float(map.height)) return 0;
    const auto* pixel = map.At(int(at.x), int(at.y));
    return pixel[1] > 127 ? onLine : pixel[0];
}

void IndividualColorPainter::Paint(Vec3 world, int region, const Pixels& pattern)
{
    Vec3 middle = Pixel(world);
    int left = std::max(0, int(middle.x) - brushSize - 1), right = std::min(map.width, int(middle.x) + brushSize + 2);
    int bottom = std::max(0, int(middle.y) - brushSize - 1), top = std::min(map.height, int(middle.y) + brushSize + 2);
    for (int y = bottom; y < top; ++y)
        for (int x = left; x < right; ++x) {
            if (map.At(x, y)[0] != region) continue;
            float cover = std::clamp(brushSize + 0.5f - std::hypot(x + 0.5f - middle.x, y + 0.5f - middle.y), 0.0f, 1.0f);
            auto* pixel = paint.At(x, y);
            const auto* with = pattern.At(x % pattern.width, y % pattern.height);
            for (int c = 0; c < 3; ++c) pixel[c] = std::uint8_t(std::lround(pixel[c] + (with[c] - pixel[c]) * cover));
        }
    for (auto& tile : tiles) {
        auto& texture = *tile.sprite.picture->texture;
        int x = std::max(left, tile.x), endX = std::min(right, tile.x + texture.Width());
        int y = std::max(bottom, tile.y), endY = std::min(top, tile.y + texture.Height());
        if (x < endX && y < endY) texture.Write(Cut(paint, x, y, endX - x, endY - y), x - tile.x, y - tile.y);
    }
}
