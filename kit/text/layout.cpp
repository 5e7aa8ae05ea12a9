#include "kit/text/layout.h"
#include "kit/kit.h"
#include "kit/text/rtl.h"
#include <charconv>
#include <unicode/brkiter.h>
#include <unicode/normalizer2.h>
#include <unicode/uscript.h>
#include <unordered_map>

namespace {

// ---- a text without its tags

struct Style { float size = 0; bool bold = false, italic = false, hasColor = false; Color color; bool operator==(const Style&) const = default; };
struct Char { char32_t letter; size_t source; int style; };

struct Plain {
    std::vector<Char> chars;
    std::vector<Style> styles{{}};
};

std::optional<Color> ReadColor(std::string_view text)
{
    static const std::map<std::string_view, Color> names = {{"white", {1, 1, 1}}, {"black", {0, 0, 0}}, {"red", {1, 0, 0}}, {"green", {0, 0.5f, 0}},
        {"blue", {0, 0, 1}}, {"yellow", {1, 0.92f, 0.016f}}, {"orange", {1, 0.65f, 0}}, {"purple", {0.5f, 0, 0.5f}}, {"grey", {0.5f, 0.5f, 0.5f}}};
    while (!text.empty() && (text.front() == '"' || text.front() == '\'')) text.remove_prefix(1);
    while (!text.empty() && (text.back() == '"' || text.back() == '\'')) text.remove_suffix(1);
    if (auto name = names.find(text); name != names.end()) return name->second;
    if (text.size() < 7 || text[0] != '#') return {};
    auto part = [&](size_t at) { int value = 255; if (at + 2 <= text.size()) std::from_chars(&text[at], &text[at] + 2, value, 16); return float(value) / 255; };
    return Color{part(1), part(3), part(5), part(7)};
}

/// Tags change the style from where they stand to their end; what only looks like one is text.
Plain WithoutTags(const std::string& text, bool readsTags)
{
    Plain plain;
    std::vector<std::pair<std::string, int>> open;
    int style = 0;
    auto use = [&](Style s) {
        auto known = std::find(plain.styles.begin(), plain.styles.end(), s);
        if (known == plain.styles.end()) known = plain.styles.insert(known, s);
        style = int(known - plain.styles.begin());
    };
    for (size_t i = 0; i < text.size();) {
        if (text[i] == '<' && readsTags) {
            auto end = text.find('>', i);
            std::string tag = end == text.npos ? "" : text.substr(i + 1, end - i - 1);
            for (char& c : tag) c = char(std::tolower(static_cast<unsigned char>(c)));
            auto equals = tag.find('=');
            auto name = tag.substr(0, equals), value = equals == tag.npos ? "" : tag.substr(equals + 1);
            Style changed = plain.styles[size_t(style)];
            bool known = true;
            if (name == "b") changed.bold = true;
            else if (name == "i") changed.italic = true;
            else if (name == "size" && std::atof(value.c_str()) > 0) changed.size = float(std::atof(value.c_str()));
            else if (auto color = name == "color" ? ReadColor(value) : std::nullopt) changed.color = *color, changed.hasColor = true;
            else known = false;
            if (known) {
                open.push_back({name, style});
                use(changed);
                i = end + 1;
                continue;
            }
            if (!open.empty() && tag == "/" + open.back().first) {
                style = open.back().second;
                open.pop_back();
                i = end + 1;
                continue;
            }
        }
        size_t length = 1;
        while (i + length < text.size() && (text[i + length] & 0xc0) == 0x80) ++length;
        char32_t letter = ToUtf32(std::string_view(text).substr(i, length))[0];
        if (letter == 0xa001) letter = 0x6f4;       // the Urdu 4 and 7 have places of their own in texts
        if (letter == 0xa002) letter = 0x6f7;
        plain.chars.push_back({letter, i, style});
        i += length;
    }
    return plain;
}

// ---- shaped: each letter with its width, in ems

struct Piece {                                      // what stays together on a line
    size_t source;
    int style;
    float advance = 0;
    size_t firstGlyph, glyphs = 0;
    bool isBlank = false, endsLine = false, mayBreakBefore = false;
};
struct Glyph { Face* face; unsigned glyph; float x, y; };
struct ShapedText { std::vector<Piece> pieces; std::vector<Glyph> glyphs; std::vector<Style> styles; size_t length = 0; };

bool IsJoinedForm(char32_t c) { return (c >= 0xfb50 && c <= 0xfdff) || (c >= 0xfe70 && c <= 0xfefc); }
bool IsRightToLeft(char32_t c)
{
    bool digit = (c >= 0x660 && c <= 0x66c) || (c >= 0x6f0 && c <= 0x6f9);
    return !digit && ((c >= 0x590 && c <= 0x8ff) || (c >= 0xfb1d && c <= 0xfdff) || (c >= 0xfe70 && c <= 0xfefc));
}

/// Joined letters become plain ones again: the font joins them better. A joined vowel mark brings a blank or a stroke along.
std::u32string Loosened(char32_t c)
{
    if (!IsJoinedForm(c)) return {c};
    UErrorCode error = U_ZERO_ERROR;
    static const auto* nfkc = icu::Normalizer2::getNFKCInstance(error);
    icu::UnicodeString out;
    if (!nfkc->getDecomposition(UChar32(c), out)) return {c};
    std::u32string letters;
    for (int32_t i = 0; i < out.length(); i = out.moveIndex32(i, 1)) letters += char32_t(out.char32At(i));
    bool isMark = c >= 0xfe70 && c <= 0xfe7f && letters.size() > 1;
    return isMark ? letters.substr(1) : letters;
}

class Shaper {
public:
    Shaper(const std::string& text, bool tags, const std::string& language) : language(language)
    {
        auto plain = WithoutTags(text, tags);
        chars = std::move(plain.chars);
        out.styles = std::move(plain.styles);
        out.length = text.size();
        std::u32string letters;
        for (auto& c : chars) letters += c.letter;
        isDisplayed = std::any_of(letters.begin(), letters.end(), IsJoinedForm) || std::any_of(letters.begin(), letters.end(), [](char32_t c) { return c >= 0x590 && c < 0x600; });
        FindBreaks(letters);
        for (size_t i = 0; i < chars.size();) i = Run(i);
    }
    ShapedText out;

private:
    /// Where a line may end: by the rules of the language; Thai knows its words.
    void FindBreaks(const std::u32string& letters)
    {
        breaks.assign(chars.size() + 1, false);
        UErrorCode error = U_ZERO_ERROR;
        auto code = language.substr(0, 2);
        static std::map<std::string, std::unique_ptr<icu::BreakIterator>> iterators;
        auto& iterator = iterators[code];
        if (!iterator) iterator.reset(icu::BreakIterator::createLineInstance(icu::Locale(code.c_str()), error));
        if (!iterator) return;
        auto source = icu::UnicodeString::fromUTF32(reinterpret_cast<const UChar32*>(letters.data()), int32_t(letters.size()));
        iterator->setText(source);
        for (int32_t at = iterator->first(); at != icu::BreakIterator::DONE; at = iterator->next()) breaks[size_t(source.countChar32(0, at))] = true;
    }

    struct Nature { Face* face; bool rightToLeft; int script, style; bool operator==(const Nature&) const = default; };

    Nature NatureOf(size_t i, const Nature* before) const
    {
        char32_t c = chars[i].letter;
        UErrorCode error = U_ZERO_ERROR;
        int script = uscript_getScript(UChar32(c), &error);
        bool follows = script == USCRIPT_INHERITED || c == 0x200c || c == 0x200d;
        if (before && follows) return *before;
        if (before && c == U' ' && before->rightToLeft && i + 1 < chars.size() && IsRightToLeft(chars[i + 1].letter)) return *before;
        if (before && script == USCRIPT_COMMON && before->face->Has(c) && !before->rightToLeft && c > U' ') script = before->script;
        return {Fonts::For(IsJoinedForm(c) ? Loosened(c)[0] : c, language), IsRightToLeft(c), script, chars[i].style};
    }

    /// Shapes what one face draws in one go, and returns where the next begins.
    size_t Run(size_t from)
    {
        char32_t c = chars[from].letter;
        if (c == U'\n') {
            out.pieces.push_back({chars[from].source, chars[from].style, 0, out.glyphs.size(), 0, true, true, false});
            return from + 1;
        }
        Nature nature = NatureOf(from, nullptr);
        size_t to = from + 1;
        while (to < chars.size() && chars[to].letter != U'\n' && NatureOf(to, &nature) == nature) ++to;
        if (!nature.face) return to;

        std::u32string letters;
        std::vector<size_t> origin;                 // of each letter, in chars
        bool turned = nature.rightToLeft && isDisplayed;
        for (size_t n = 0; n < to - from; ++n) {
            size_t i = turned ? to - 1 - n : from + n;
            for (char32_t l : Loosened(chars[i].letter)) letters += l, origin.push_back(i);
        }
        size_t last = size_t(-1);
        for (auto& shaped : nature.face->Shape(letters, nature.rightToLeft, language)) {
            size_t i = origin[shaped.cluster];
            if (i != last) {
                char32_t letter = chars[i].letter;
                bool blank = letter == U' ' || letter == U'\t' || letter == 0x3000 || letter == 0x200b;
                out.pieces.push_back({chars[i].source, chars[i].style, 0, out.glyphs.size(), 0, blank, false, breaks[i] || (nature.rightToLeft && last != size_t(-1) && chars[last].letter == U' ')});
                last = i;
            }
            auto& piece = out.pieces.back();
            out.glyphs.push_back({nature.face, shaped.glyph, piece.advance + shaped.x, shaped.y});
            piece.advance += shaped.advance;
            ++piece.glyphs;
        }
        return to;
    }

    std::vector<Char> chars;
    std::vector<bool> breaks;
    std::string language;
    bool isDisplayed;
};

/// Shaping is the dear part, and does not depend on size or box.
const ShapedText& Shaped(const std::string& text, bool tags, const std::string& language)
{
    static std::unordered_map<std::string, ShapedText> known;
    auto key = language + (tags ? "<" : " ") + text;
    if (auto found = known.find(key); found != known.end()) return found->second;
    if (known.size() > 2000) known.clear();
    return known.emplace(std::move(key), Shaper(text, tags, language).out).first->second;
}

// ---- broken into lines

constexpr float lineHeight = 1.15f, baseline = 0.885f;              // in ems, from the line's top: capitals stand in its middle

struct Span { size_t from, to; float width, size; };                // pieces of a line; its largest letters

struct Breaking { std::vector<Span> lines; bool splitsWords = false; float width = 0, height = 0; };

Breaking Break(const ShapedText& text, const TextSetting& setting, float size, float room)
{
    Breaking result;
    float factor = size / setting.size;
    auto sizeOf = [&](const Piece& piece) { auto own = text.styles[size_t(piece.style)].size; return own > 0 ? own * factor : size; };
    size_t from = 0, breakAt = 0;
    float width = 0, seen = 0, seenAtBreak = 0, largest = 0;       // seen: without the blanks at its end
    auto end = [&](size_t to, float lineWidth) {
        result.lines.push_back({from, to, lineWidth, largest > 0 ? largest : size});
        from = to, width = seen = largest = 0;
    };
    for (size_t i = 0; i < text.pieces.size(); ++i) {
        auto& piece = text.pieces[i];
        if (piece.endsLine) {
            end(i + 1, seen);
            breakAt = from;
            continue;
        }
        if (piece.mayBreakBefore && i > from) breakAt = i, seenAtBreak = seen;
        float letter = sizeOf(piece), advance = piece.advance * letter;
        if (setting.wraps && !piece.isBlank && i > from && width + advance > room + 0.01f) {
            bool inWord = breakAt <= from;
            result.splitsWords |= inWord;
            size_t next = inWord ? i : breakAt;
            end(next, inWord ? seen : seenAtBreak);
            breakAt = from;
            i = next - 1;
            continue;
        }
        width += advance;
        if (!piece.isBlank) seen = width;
        largest = std::max(largest, letter);
    }
    end(text.pieces.size(), seen);
    for (auto& line : result.lines) result.width = std::max(result.width, line.width), result.height += line.size * lineHeight * setting.lineSpacing;
    return result;
}

}

TextLayout::TextLayout(const std::string& text, const TextSetting& setting, Vec3 box)
{
    auto& shaped = Shaped(text, setting.tags, setting.language.empty() ? Fonts::language : setting.language);
    size = setting.size;
    Breaking breaking;
    if (setting.maxSize > 0) {                      // best fit: whole sizes are tried
        auto fits = [&](int tried) {
            breaking = Break(shaped, setting, float(tried), box.x);
            return !breaking.splitsWords && breaking.width <= box.x + 0.01f && breaking.height <= box.y + 0.01f;
        };
        int low = std::max(1, int(setting.minSize)), high = std::max(low, int(setting.maxSize));
        while (low < high) {
            int middle = (low + high + 1) / 2;
            if (fits(middle)) low = middle;
            else high = middle - 1;
        }
        size = float(low);
    }
    breaking = Break(shaped, setting, size, box.x);
    width = breaking.width, height = breaking.height;

    int column = int(setting.align) % 3, row = int(setting.align) / 3;
    float top = row == 0 ? box.y / 2 : row == 1 ? height / 2 : height - box.y / 2, factor = size / setting.size;
    for (auto& span : breaking.lines) {
        float high = span.size * lineHeight * setting.lineSpacing;
        if (setting.cuts && !lines.empty() && top - high < -box.y / 2 - 0.01f) break;
        float x = column == 0 ? -box.x / 2 : column == 1 ? -span.width / 2 : box.x / 2 - span.width;
        size_t first = span.from < shaped.pieces.size() ? shaped.pieces[span.from].source : shaped.length;
        lines.push_back({first, top, high, span.width, letters.size()});
        float base = top - (high - span.size * lineHeight) / 2 - span.size * baseline;
        for (size_t i = span.from; i < span.to; ++i) {
            auto& piece = shaped.pieces[i];
            auto& style = shaped.styles[size_t(piece.style)];
            float letter = style.size > 0 ? style.size * factor : size;
            for (size_t g = piece.firstGlyph; g < piece.firstGlyph + piece.glyphs; ++g) {
                auto& glyph = shaped.glyphs[g];
                letters.push_back({glyph.face, glyph.glyph, {x + glyph.x * letter, base + glyph.y * letter}, letter, (style.bold || setting.bold ? 0.02f : 0) + glyph.face->thin,
                                   style.italic || setting.italic ? 0.2f : 0.0f, style.color, style.hasColor, piece.source});
            }
            x += piece.advance * letter;
        }
        top -= high;
    }
    if (!setting.byInk || letters.empty()) return;
    float left = 1e9f, right = -1e9f, low = 1e9f, high = -1e9f;
    constexpr float rim = float(Face::range) / Face::base;
    for (auto& letter : letters) {
        auto& picture = letter.face->Picture(letter.glyph);
        if (!picture.page) continue;
        left = std::min(left, letter.pen.x + (picture.left + rim) * letter.size), right = std::max(right, letter.pen.x + (picture.left + picture.width - rim) * letter.size);
        low = std::min(low, letter.pen.y + (picture.bottom + rim) * letter.size), high = std::max(high, letter.pen.y + (picture.bottom + picture.height - rim) * letter.size);
    }
    if (left > right) return;
    Vec3 shift{column == 0 ? -box.x / 2 - left : column == 1 ? -(left + right) / 2 : box.x / 2 - right,
               row == 0 ? box.y / 2 - high : row == 1 ? -(low + high) / 2 : -box.y / 2 - low};
    for (auto& letter : letters) letter.pen = letter.pen + shift;
    for (auto& line : lines) line.top += shift.y;
}

float TextLayout::PreferredWidth(const std::string& text, TextSetting setting)
{
    setting.wraps = false;
    return Break(Shaped(text, setting.tags, setting.language.empty() ? Fonts::language : setting.language), setting, setting.size, 0).width;
}

float TextLayout::PreferredHeight(const std::string& text, const TextSetting& setting, float width)
{
    return Break(Shaped(text, setting.tags, setting.language.empty() ? Fonts::language : setting.language), setting, setting.size, width).height;
}

Vec3 TextLayout::PenAt(size_t source) const
{
    for (auto& letter : letters)
        if (letter.source >= source) return letter.pen;
    if (lines.empty()) return {};
    auto& last = lines.back();
    float end = last.firstLetter < letters.size() ? letters[last.firstLetter].pen.x + last.width : 0;
    return {end, last.top - last.height / 2 - size * (baseline - lineHeight / 2)};
}
