#include "kit/text/glyphs.h"
#include "kit/draw/texture.h"
#include "kit/kit.h"
#include "kit/text/fonts.h"
#include <bit>
#include <unordered_map>

namespace {

constexpr int range = Glyphs::range;
constexpr int pageWidth = 2048, pageHeight = 4096;  // of the texture, in pixels

/// For each pixel around a letter, how far it lies inside: from -1 to 1 over twice the range.
struct Field {
    int left = 0, bottom = 0, width = 0, height = 0;                // in pixels from the pen
    std::vector<std::uint16_t> depths;              // in half precision, rows from below
};

/// Rounded; what is nearly nothing becomes nothing.
std::uint16_t Half(float number)
{
    auto bits = std::bit_cast<std::uint32_t>(number);
    int size = int(bits & 0x7fffffff) + 0x1000 - 0x38000000;
    return std::uint16_t((bits >> 16 & 0x8000) | std::uint32_t(std::max(size, 0)) >> 13);
}

/// Made of the steps along a glyph's outlines. Where outlines cross, some steps run inside the letter: they are no edge.
class FieldMaker {
public:
    Field field;

    explicit FieldMaker(std::vector<Face::Step> outlines) : steps(std::move(outlines))
    {
        if (steps.empty() || !FindRoom()) return;
        for (auto& s : steps)
            for (int y = int(std::min(s.fromY, s.toY)); y <= int(std::max(s.fromY, s.toY)); ++y) rows[size_t(y)].push_back(&s);
        ReachFromEdges();
        for (int y = 0; y < field.height; ++y) FillRow(y);
    }

private:
    /// None for what is larger than the whole texture: no sound face has such a glyph.
    bool FindRoom()
    {
        float left = 1e9f, right = -1e9f, low = 1e9f, high = -1e9f;
        for (auto& s : steps) {
            s = {s.fromX * Glyphs::base, s.fromY * Glyphs::base, s.toX * Glyphs::base, s.toY * Glyphs::base};
            left = std::min(left, s.fromX), right = std::max(right, s.fromX), low = std::min(low, s.fromY), high = std::max(high, s.fromY);
        }
        field.left = int(std::floor(left)) - range, field.bottom = int(std::floor(low)) - range;
        field.width = int(std::ceil(right)) + range - field.left, field.height = int(std::ceil(high)) + range - field.bottom;
        if (field.width > pageWidth || field.height > pageHeight) return field = {}, false;
        float x = float(field.left), y = float(field.bottom);
        for (auto& s : steps) s = {s.fromX - x, s.fromY - y, s.toX - x, s.toY - y};
        rows.resize(size_t(field.height));
        squared.assign(size_t(field.width) * field.height, float(range * range));
        field.depths.resize(squared.size());
        return true;
    }

    /// Where a step crosses a height, and whether upwards (1) or down (-1); 0 when it does not.
    static int Crosses(const Face::Step& s, float y, float& x)
    {
        if ((s.fromY <= y) == (s.toY <= y)) return 0;
        x = s.fromX + (y - s.fromY) / (s.toY - s.fromY) * (s.toX - s.fromX);
        return s.fromY <= y ? 1 : -1;
    }

    /// Outlines go round it more often one way than the other.
    bool IsInside(float x, float y) const
    {
        int turns = 0;
        float at = 0;
        for (auto* s : rows[size_t(y)])
            if (int way = Crosses(*s, y, at); way && at > x) turns += way;
        return turns != 0;
    }

    bool IsEdge(const Face::Step& s) const
    {
        float x = (s.fromX + s.toX) / 2, y = (s.fromY + s.toY) / 2, right = s.toY - s.fromY, up = s.fromX - s.toX;
        float aside = 0.01f / std::max(1e-6f, std::hypot(right, up));
        return IsInside(x + right * aside, y + up * aside) != IsInside(x - right * aside, y - up * aside);
    }

    /// Straight edges go in one step: that is far less work.
    void ReachFromEdges()
    {
        auto goesOn = [](const Face::Step& a, const Face::Step& b) {
            float x = a.toX - a.fromX, y = a.toY - a.fromY, nextX = b.toX - b.fromX, nextY = b.toY - b.fromY;
            return a.toX == b.fromX && a.toY == b.fromY && x * nextX + y * nextY > 0 && std::abs(x * nextY - y * nextX) < 0.001f;
        };
        for (size_t i = 0; i < steps.size();) {
            Face::Step edge = steps[i];
            if (!IsEdge(steps[i++])) continue;
            for (; i < steps.size() && goesOn(edge, steps[i]) && IsEdge(steps[i]); ++i) edge.toX = steps[i].toX, edge.toY = steps[i].toY;
            Reach(edge);
        }
    }

    /// Tells the pixels around how near it is.
    void Reach(const Face::Step& s)
    {
        float alongX = s.toX - s.fromX, alongY = s.toY - s.fromY, length = std::max(1e-12f, alongX * alongX + alongY * alongY);
        float partX = alongX / length, partY = alongY / length;
        int left = std::max(0, int(std::min(s.fromX, s.toX)) - range), right = std::min(field.width, int(std::max(s.fromX, s.toX)) + range + 1);
        int low = std::max(0, int(std::min(s.fromY, s.toY)) - range), high = std::min(field.height, int(std::max(s.fromY, s.toY)) + range + 1);
        for (int y = low; y < high; ++y) {
            float* row = &squared[size_t(y) * field.width + left];
            float up = float(y) + 0.5f - s.fromY, first = float(left) + 0.5f - s.fromX;
            for (int x = 0; x < right - left; ++x) {                // the dear loop: compilers do four at once
                float aside = first + float(x), part = aside * partX + up * partY;
                part = part < 0 ? 0 : part;
                part = part > 1 ? 1 : part;
                float dx = aside - part * alongX, dy = up - part * alongY, near = dx * dx + dy * dy;
                row[x] = near < row[x] ? near : row[x];
            }
        }
    }

    void FillRow(int y)
    {
        std::vector<int> turns(size_t(field.width) + 1);            // that begin at a pixel, from the left
        float at = 0;
        for (auto* s : rows[size_t(y)])
            if (int way = Crosses(*s, float(y) + 0.5f, at)) turns[size_t(std::ceil(at - 0.5f))] += way;
        int now = 0;
        for (int x = 0; x < field.width; ++x) {
            size_t i = size_t(y) * field.width + x;
            float depth = std::sqrt(squared[i]) / range;
            now += turns[size_t(x)];
            field.depths[i] = Half(now ? depth : -depth);
        }
    }

    std::vector<Face::Step> steps;
    std::vector<std::vector<const Face::Step*>> rows;               // that touch each row of pixels
    std::vector<float> squared;                     // distances to the edge
};

/// The texture. Fields stand in rows, one beside the other.
struct Shelves {
    std::shared_ptr<Texture> texture = Texture::OfHalves(pageWidth, 256);
    std::unordered_map<std::uint64_t, Glyphs::Picture> pictures;
    std::unordered_map<std::string, Glyphs::Picture> words;
    int x = 0, y = 0, row = 0;                      // where the next one goes, and how high its row is
    int generation = 0;

    Glyphs::Picture Add(const Field& field)
    {
        if (x + field.width > pageWidth) x = 0, y += row, row = 0;
        if (y + field.height > pageHeight) *this = Shelves{.generation = generation + 1};
        while (y + field.height > texture->Height()) texture->Grow(2 * texture->Height());
        texture->AddHalves(field.depths.data(), field.width, field.height, x, y);
        float wide = float(field.width), high = float(field.height);
        constexpr float em = Glyphs::base;
        Glyphs::Picture picture{{float(x), float(y), wide, high}, {float(field.left) / em, float(field.bottom) / em, wide / em, high / em}};
        x += field.width;
        row = std::max(row, field.height);
        return picture;
    }
};

Shelves& All()
{
    static Shelves shelves;
    return shelves;
}

}

static constexpr float longestStep = 2.0f / Glyphs::base;

static std::uint64_t KeyOf(const Face& face, unsigned glyph)
{
    static std::unordered_map<const Face*, std::uint64_t> numbers;
    return numbers.try_emplace(&face, numbers.size()).first->second << 32 | glyph;
}

const Glyphs::Picture& Glyphs::Find(Face& face, unsigned glyph)
{
    auto& all = All();
    auto key = KeyOf(face, glyph);
    if (auto known = all.pictures.find(key); known != all.pictures.end()) return known->second;
    auto field = FieldMaker(face.Trace(glyph, longestStep)).field;
    auto picture = field.width ? all.Add(field) : Picture();
    return all.pictures[key] = picture;
}

const Glyphs::Picture& Glyphs::Find(const std::vector<Part>& word)
{
    auto& all = All();
    std::string key;
    for (auto& part : word)
        key += std::to_string(KeyOf(*part.face, part.glyph)) + ' ' + std::to_string(std::lround(part.x * 1000)) + ' '
            + std::to_string(std::lround(part.y * 1000)) + ' ';
    if (auto known = all.words.find(key); known != all.words.end()) return known->second;
    std::vector<Face::Step> outlines;
    for (auto& part : word)
        for (auto& s : part.face->Trace(part.glyph, longestStep))
            outlines.push_back({s.fromX + part.x, s.fromY + part.y, s.toX + part.x, s.toY + part.y});
    auto field = FieldMaker(std::move(outlines)).field;
    auto picture = field.width ? all.Add(field) : Picture();
    return all.words[key] = picture;
}

const std::shared_ptr<Texture>& Glyphs::Page() { return All().texture; }
int Glyphs::Generation() { return All().generation; }
