#include "game/localisation/TextPlate.h"
#include "kit/files/pack.h"
#include <charconv>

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
    for (size_t i = 0; i < std::min<size_t>(4, numbers.size()); ++i) std::from_chars(numbers[i].data(), numbers[i].data() + numbers[i].size(), edges[i]);
    return {edges[0], edges[1], edges[2] - edges[0], edges[3] - edges[1]};
}

/// Four cells to a digit.
static std::vector<bool> ReadInk(std::string_view digits)
{
    std::vector<bool> ink;
    if (digits.size() * 4 != TextPlate::cells * TextPlate::cells) return ink;
    for (char digit : digits)
        for (int bit = 3; bit >= 0; --bit) ink.push_back((digit <= '9' ? digit - '0' : digit - 'a' + 10) >> bit & 1);
    return ink;
}

/// Each line: the picture, a map of areas that no picture has, the core, the areas, the ink.
static std::map<std::string, TextPlate, std::less<>> ReadPlates()
{
    std::map<std::string, TextPlate, std::less<>> plates;
    auto file = Assets::Has("TextPlates") ? Assets::Read("TextPlates") : std::nullopt;
    for (auto line : Split(file.value_or(""), '\n'))
        if (auto fields = Split(line, '\t'); fields.size() >= 5) plates.emplace(fields[0], TextPlate{ReadRect(fields[2]), ReadInk(fields[4])});
    return plates;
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
    float scale = std::min(area.width / picture->size.x, area.height / picture->size.y), width = picture->size.x * scale, height = picture->size.y * scale;
    return {area.x + (area.width - width) / 2, area.y + (area.height - height) / 2, width, height};
}

bool TextPlate::HasInkAt(const Image& image, Vec3 place) const
{
    auto area = DrawnArea(image);
    auto cell = [](float part) { return std::clamp(int(cells * part), 0, cells - 1); };
    return area.Contains(place) && HasInk(cell((place.x - area.x) / area.width), cell((place.y - area.y) / area.height));
}
