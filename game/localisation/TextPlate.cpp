#include "game/localisation/TextPlate.h"
#include "kit/files/pack.h"
#include <charconv>

static constexpr int mapCells = 32;                         // each way

static std::vector<std::string_view> Split(std::string_view text, char mark)
{
    std::vector<std::string_view> parts;
    for (size_t end; (end = text.find(mark)) != text.npos; text.remove_prefix(end + 1)) parts.push_back(text.substr(0, end));
    parts.push_back(text);
    return parts;
}

/// "0.1,0.2,0.9,0.8": the left, lower, right and upper edge.
static Rect ReadRect(std::string_view text)
{
    float edges[4] = {};
    auto numbers = Split(text, ',');
    for (size_t i = 0; i < std::min<size_t>(4, numbers.size()); ++i)
        std::from_chars(numbers[i].data(), numbers[i].data() + numbers[i].size(), edges[i]);
    return {edges[0], edges[1], edges[2] - edges[0], edges[3] - edges[1]};
}

/// Four cells to a digit. Capitals have the same low bits.
static std::vector<bool> ReadInk(std::string_view digits)
{
    std::vector<bool> ink;
    if (digits.size() * 4 != TextPlate::cells * TextPlate::cells) return ink;
    for (char digit : digits)
        for (int bit = 3; bit >= 0; --bit) ink.push_back((digit <= '9' ? digit - '0' : digit - 'a' + 10) >> bit & 1);
    return ink;
}

/// Each line: the picture, the map, the core, the areas with ';' between them, and the ink, which may be missing.
static std::map<std::string, TextPlate, std::less<>> ReadPlates()
{
    std::map<std::string, TextPlate, std::less<>> plates;
    auto file = Assets::Has("TextPlates") ? Assets::Read("TextPlates") : std::nullopt;
    for (auto line : Split(file.value_or(""), '\n')) {
        if (line.ends_with('\r')) line.remove_suffix(1);
        if (auto fields = Split(line, '\t'); fields.size() >= 4 && fields[1].size() == mapCells * mapCells) {
            TextPlate plate{ReadRect(fields[2]), ReadInk(fields.size() > 4 ? fields[4] : ""), std::string(fields[1]), {}};
            if (!fields[3].empty())
                for (auto area : Split(fields[3], ';')) plate.areas.push_back(ReadRect(area));
            plates.insert_or_assign(std::string(fields[0]), std::move(plate));
        }
    }
    return plates;
}

Rect TextPlate::FreeFor(const Image& image, Rect text, float height) const
{
    static constexpr std::string_view letters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";
    auto drawn = DrawnArea(image);
    auto column = [&](float x) { return std::clamp(int(std::floor((x - drawn.x) / drawn.width * mapCells)), 0, mapCells - 1); };
    auto row = [&](float y) { return std::clamp(int(std::floor((y - drawn.y) / drawn.height * mapCells)), 0, mapCells - 1); };
    std::vector<int> cellsOn(areas.size());
    for (int r = row(text.y); r <= row(text.y + text.height); ++r)
        for (int c = column(text.x); c <= column(text.x + text.width); ++c)
            if (auto area = letters.find(map[size_t(r * mapCells + c)]); area < areas.size()) ++cellsOn[area];
    Rect free = core;
    int most = 0;
    for (size_t i = 0; i < areas.size(); ++i)
        if (cellsOn[i] > most && areas[i].width * drawn.width >= 2 * height && areas[i].height * drawn.height >= height)
            most = cellsOn[i], free = areas[i];
    return {drawn.x + drawn.width * free.x, drawn.y + drawn.height * free.y, drawn.width * free.width, drawn.height * free.height};
}

const TextPlate* TextPlate::Of(const Image& image)
{
    static const auto plates = ReadPlates();
    bool isWhole = image.kind == Image::Kind::Simple || image.kind == Image::Kind::Filled;
    auto found = isWhole && image.sprite.picture ? plates.find(image.sprite.picture->name) : plates.end();
    return found == plates.end() ? nullptr : &found->second;
}

Rect TextPlate::DrawnArea(const Image& image)
{
    Rect area = image.Area();
    auto* picture = image.sprite.picture.get();
    if (!picture || !image.keepsAspect || image.kind != Image::Kind::Simple) return area;
    float scale = std::min(area.width / picture->size.x, area.height / picture->size.y), width = picture->size.x * scale,
        height = picture->size.y * scale;
    return {area.x + (area.width - width) / 2, area.y + (area.height - height) / 2, width, height};
}

bool TextPlate::HasInkAt(const Image& image, Vec3 place) const
{
    auto area = DrawnArea(image);
    auto cell = [](float part) { return std::clamp(int(cells * part), 0, cells - 1); };
    return area.Contains(place) && HasInk(cell((place.x - area.x) / area.width), cell((place.y - area.y) / area.height));
}
