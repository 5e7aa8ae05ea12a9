#include "kit/text/layout.h"
#include "kit/kit.h"
#include "kit/text/shaping.h"
#include <unicode/ubidi.h>

static constexpr float halfCapital = 0.3f;          // in ems

/// Best fit shrinks letters whose tags name a size along with the others.
static float FactorOf(const TextSetting& setting, float size) { return setting.size > 0 ? size / setting.size : 1; }

static const ShapedText& Shaped(const std::string& text, const TextSetting& s)
{
    return ShapedText::Of(text, s.language.empty() ? Fonts::language : s.language, s.font, s.tags, s.bold, s.italic);
}

// ---- broken into lines

struct BrokenText {
    struct Line { size_t from, to, seen; float width, size; };      // its pieces; `seen`: where the blanks at its end begin
    std::vector<Line> lines;
    std::vector<Piece> split;                       // when words had to be
    float width = 0, height = 0;
    const std::vector<Piece>& Pieces(const ShapedText& text) const { return split.empty() ? text.pieces : split; }
};

/// Words that are wider than the room go letter by letter.
static std::vector<Piece> SplitWords(const ShapedText& text, float size, float factor, float room)
{
    std::vector<Piece> pieces;
    for (auto& piece : text.pieces) {
        bool isWide = !piece.isBlank && piece.Width(size, factor) > room;
        auto parts = isWide ? text.Split(piece) : std::vector{piece};
        pieces.insert(pieces.end(), parts.begin(), parts.end());
    }
    return pieces;
}

static BrokenText Break(const ShapedText& text, const TextSetting& setting, float size, float room)
{
    BrokenText result;
    float factor = FactorOf(setting, size);
    bool wraps = setting.wraps && room > 0;
    room += 0.01f;
    auto isWide = [&](const Piece& piece) { return !piece.isBlank && piece.Width(size, factor) > room; };
    if (wraps && std::any_of(text.pieces.begin(), text.pieces.end(), isWide)) result.split = SplitWords(text, size, factor, room);

    auto& pieces = result.Pieces(text);
    BrokenText::Line line{}, whole{};               // the line up to here, and up to where it may break
    auto end = [&](const BrokenText::Line& ended) {
        result.lines.push_back(ended);
        result.width = std::max(result.width, ended.width);
        result.height += (ended.size > 0 ? ended.size : size) * text.lineHeight * setting.lineSpacing;
        line = whole = {ended.to, ended.to, ended.to, 0, 0};
    };
    float pen = 0;
    for (size_t i = 0; i < pieces.size(); ++i) {
        auto& piece = pieces[i];
        float width = piece.Width(size, factor);
        if (piece.mayBreakBefore) whole = line;
        if (wraps && !piece.isBlank && !piece.endsLine && i > line.from && pen + width > room) {
            end(whole.to > line.from ? whole : line);
            i = line.from - 1, pen = 0;
            continue;
        }
        pen += width;
        line.to = i + 1;
        line.size = std::max(line.size, piece.Size(size, factor));
        if (!piece.isBlank && !piece.endsLine) line.seen = i + 1, line.width = pen;
        if (piece.endsLine) end(line), pen = 0;
    }
    end(line);
    return result;
}

// ---- put in place

/// Of all whole sizes that the text may have, the largest that finds room.
static float BestFit(const ShapedText& text, const TextSetting& setting, Vec3 box)
{
    auto fits = [&](int size) {
        auto broken = Break(text, setting, float(size), box.x);
        return broken.split.empty() && broken.width <= box.x + 0.01f && broken.height <= box.y + 0.01f;
    };
    auto whole = [](float size) { return int(std::min(std::max(1.0f, size), 1000.0f)); };
    int low = whole(setting.minSize), high = std::max(low, whole(setting.maxSize));
    while (low < high) {
        int middle = (low + high + 1) / 2;
        if (fits(middle)) low = middle;
        else high = middle - 1;
    }
    return float(low);
}

TextLayout::TextLayout(const std::string& text, const TextSetting& setting, Vec3 box)
{
    auto& shaped = Shaped(text, setting);
    size = setting.bestFit ? BestFit(shaped, setting, box) : std::max(0.0f, setting.size);
    auto broken = Break(shaped, setting, size, box.x);
    width = broken.width, height = broken.height, breaksWords = !broken.split.empty();

    int column = int(setting.align) % 3, row = int(setting.align) / 3;
    float top = row == 0 ? box.y / 2 : row == 1 ? height / 2 : height - box.y / 2;
    letters.reserve(shaped.glyphs.size());
    for (size_t i = 0; i < broken.lines.size(); ++i) {
        auto& line = broken.lines[i];
        float high = (line.size > 0 ? line.size : size) * shaped.lineHeight * setting.lineSpacing;
        if (setting.cuts && i > 0 && top - high < -box.y / 2 - 0.01f) break;
        float left = column == 0 ? -box.x / 2 : column == 1 ? -line.width / 2 : box.x / 2 - line.width;
        AddLine(shaped, broken, i, setting, {left, top});
        top -= high;
    }
    if (!setting.byInk) return;
    Rect ink = Ink();
    if (ink.width <= 0) return;
    Vec3 shift{column == 0 ? -box.x / 2 - ink.x : column == 1 ? -ink.x - ink.width / 2 : box.x / 2 - ink.x - ink.width,
               row == 0 ? box.y / 2 - ink.y - ink.height : row == 1 ? -ink.y - ink.height / 2 : -box.y / 2 - ink.y};
    for (auto& letter : letters) letter.pen = letter.pen + shift;
    for (auto& line : lines) line.top += shift.y, line.left += shift.x;
}

/// From left to right, whichever way its words are read. The blanks at its end hang over.
static std::vector<size_t> OrderOf(const std::vector<Piece>& pieces, const BrokenText::Line& line, float& left, float size, float factor)
{
    std::vector<size_t> order(line.to - line.from);
    for (size_t i = 0; i < order.size(); ++i) order[i] = line.from + i;
    bool isPlain = std::all_of(&pieces[line.from], &pieces[line.from] + order.size(), [](auto& piece) { return piece.level == 0; });
    if (isPlain) return order;
    std::vector<UBiDiLevel> levels;
    for (size_t i : order) levels.push_back(i < line.seen ? pieces[i].level : pieces[i].fromRight);
    std::vector<int32_t> places(order.size());
    ubidi_reorderVisual(levels.data(), int32_t(levels.size()), places.data());
    for (size_t i = 0; i < order.size(); ++i) order[i] = line.from + size_t(places[i]);
    for (size_t i = line.seen; i < line.to; ++i) left -= pieces[i].fromRight ? pieces[i].Width(size, factor) : 0;
    return order;
}

void TextLayout::AddLine(const ShapedText& text, const BrokenText& broken, size_t number, const TextSetting& setting, Vec3 at)
{
    float factor = FactorOf(setting, size);
    auto& pieces = broken.Pieces(text);
    auto& line = broken.lines[number];
    float largest = line.size > 0 ? line.size : size, high = largest * text.lineHeight * setting.lineSpacing;
    lines.push_back({text.length, at.y, high, line.width, at.x, letters.size()});
    Vec3 pen{at.x, at.y - high / 2 - largest * (halfCapital + text.sinks)};
    if (line.from == line.to) return;
    for (size_t i : OrderOf(pieces, line, pen.x, size, factor)) {
        auto& piece = pieces[i];
        lines.back().first = std::min(lines.back().first, piece.source);
        for (size_t g = piece.firstGlyph; g < piece.firstGlyph + piece.glyphs; ++g) {
            auto& glyph = text.glyphs[g];
            auto& style = text.styles[size_t(glyph.style)];
            float letter = style.size > 0 ? style.size * factor : size;
            letters.push_back({glyph.face, glyph.id, pen + Vec3{glyph.x, glyph.y} * letter, letter, glyph.advance * letter,
                               (style.bold ? 0.02f : 0) + glyph.face->thin, style.italic ? 0.2f : 0, style.color,
                                   style.hasColor, glyph.backwards, glyph.source});
            pen.x += glyph.advance * letter;
        }
    }
}

Rect TextLayout::Ink() const
{
    float left = 1e9f, right = -1e9f, low = 1e9f, high = -1e9f;
    for (auto& letter : letters) {
        Rect ink = letter.face->Ink(letter.glyph, letter.slant);
        if (ink.width <= 0) continue;
        auto [x, y, z] = letter.pen;
        left = std::min(left, x + (ink.x - letter.bold) * letter.size), right = std::max(right, x + (ink.x + ink.width + letter.bold) * letter.size);
        low = std::min(low, y + (ink.y - letter.bold) * letter.size), high = std::max(high, y + (ink.y + ink.height + letter.bold) * letter.size);
    }
    return left < right ? Rect{left, low, right - left, high - low} : Rect();
}

// ---- measures

float TextLayout::PreferredWidth(const std::string& text, TextSetting setting)
{
    setting.wraps = false;
    return Break(Shaped(text, setting), setting, setting.size, 0).width;
}

float TextLayout::PreferredHeight(const std::string& text, const TextSetting& setting, float width)
{
    return Break(Shaped(text, setting), setting, setting.size, width).height;
}

Vec3 TextLayout::PenAt(size_t source) const
{
    for (auto& letter : letters)
        if (letter.source == source) return letter.pen + Vec3{letter.backwards ? letter.advance : 0};

    size_t number = 0;                              // of its line
    for (size_t i = 1; i < lines.size(); ++i)
        if (lines[i].first <= source && (lines[number].first > source || lines[i].first >= lines[number].first)) number = i;
    auto& line = lines[number];
    size_t end = number + 1 < lines.size() ? lines[number + 1].firstLetter : letters.size();
    if (line.firstLetter == end) return {line.left, line.top - line.height / 2 - size * halfCapital};
    const Letter* before = nullptr;                 // the nearest one
    for (size_t i = line.firstLetter; i < end; ++i)
        if (letters[i].source < source && (!before || letters[i].source >= before->source)) before = &letters[i];
    return before ? before->pen + Vec3{before->backwards ? 0 : before->advance} : letters[line.firstLetter].pen;
}
