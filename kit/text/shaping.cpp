#include "kit/text/shaping.h"
#include "kit/kit.h"
#include "kit/text/recent.h"
#include "kit/text/rtl.h"
#include <charconv>
#include <numeric>
#include <unicode/brkiter.h>
#include <unicode/uloc.h>
#include <unicode/uscript.h>

namespace {

// ---- a text without its tags

struct Char { char32_t letter; size_t source; int style; };

std::optional<Color> ReadColor(std::string_view text)
{
    static const std::map<std::string_view, Color> names = {{"white", {1, 1, 1}}, {"black", {0, 0, 0}}, {"red", {1, 0, 0}}, {"green", {0, 0.5f, 0}},
        {"blue", {0, 0, 1}}, {"yellow", {1, 0.92f, 0.016f}}, {"orange", {1, 0.65f, 0}}, {"purple", {0.5f, 0, 0.5f}}, {"grey", {0.5f, 0.5f, 0.5f}}};
    while (!text.empty() && (text.front() == '"' || text.front() == '\'')) text.remove_prefix(1);
    while (!text.empty() && (text.back() == '"' || text.back() == '\'')) text.remove_suffix(1);
    if (auto name = names.find(text); name != names.end()) return name->second;
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return {};
    unsigned value = 0;
    auto [end, error] = std::from_chars(&text[1], text.data() + text.size(), value, 16);
    if (error != std::errc() || end != text.data() + text.size()) return {};
    if (text.size() == 7) value = value << 8 | 255;
    auto part = [&](int shift) { return float(value >> shift & 255) / 255; };
    return Color{part(24), part(16), part(8), part(0)};
}

/// Takes the tags off a text. They change the style from where they stand to their end; what only looks like one is text.
class TagReader {
public:
    std::vector<Char> chars;
    std::vector<LetterStyle> styles;

    TagReader(const std::string& text, bool readsTags, LetterStyle usual) : styles{usual}
    {
        bool isBroken = false;
        for (size_t i = 0; i < text.size();) {
            if (text[i] == '<' && readsTags && Read(text, i)) continue;
            size_t source = i;
            char32_t letter = NextLetter(text, i);
            isBroken |= letter == U'\xfffd';
            if (letter != U'\r') chars.push_back({letter, source, style});
        }
        if (isBroken) Log::Warn("this text has bytes that are no letters: " + text);
        if (!open.empty()) Log::Warn("this text does not close its <" + open.back().name + ">: " + text);
    }

private:
    struct Open { std::string name; int before; };

    bool Read(const std::string& text, size_t& i)
    {
        auto end = text.find('>', i);
        if (end == text.npos) return false;
        auto tag = SmallLetters(text.substr(i + 1, end - i - 1));
        auto equals = tag.find('=');
        auto name = tag.substr(0, equals), value = equals == tag.npos ? "" : tag.substr(equals + 1);

        LetterStyle changed = styles[size_t(style)];
        if (!open.empty() && tag == "/" + open.back().name) {
            style = open.back().before;
            open.pop_back();
        } else if (Change(changed, name, value)) {
            open.push_back({name, style});
            auto known = std::find(styles.begin(), styles.end(), changed);
            style = int(known - styles.begin());
            if (known == styles.end()) styles.push_back(changed);
        } else return false;
        i = end + 1;
        return true;
    }

    static bool Change(LetterStyle& style, const std::string& name, const std::string& value)
    {
        if (name == "b" && value.empty()) return style.bold = true;
        if (name == "i" && value.empty()) return style.italic = true;
        if (name == "size") {
            float size = 0;
            std::from_chars(value.data(), value.data() + value.size(), size);
            if (size > 0) style.size = std::min(size, 1000.0f);
            return size > 0;
        }
        auto color = name == "color" ? ReadColor(value) : std::nullopt;
        if (color) style.color = *color, style.hasColor = true;
        return color.has_value();
    }

    std::vector<Open> open;
    int style = 0;
};

// ---- words

bool IsBlank(char32_t c) { return c == U' ' || c == U'\t' || (c >= 0x2000 && c <= 0x200b && c != 0x2007) || c == 0x3000; }

/// Digits and signs go either way.
bool IsFromRight(char32_t c)
{
    auto direction = u_charDirection(UChar32(c));
    return direction == U_RIGHT_TO_LEFT || direction == U_RIGHT_TO_LEFT_ARABIC;
}

/// Whether these plain letters reach for each other.
bool WouldJoin(char32_t letter, char32_t next)
{
    auto type = [](char32_t c) { return u_getIntPropertyValue(UChar32(c), UCHAR_JOINING_TYPE); };
    return type(letter) == U_JT_DUAL_JOINING && (type(next) == U_JT_DUAL_JOINING || type(next) == U_JT_RIGHT_JOINING);
}

class Shaper {
public:
    ShapedText out;

    Shaper(const std::string& text, const std::string& language, const std::string& font, bool tags,
        LetterStyle usual) : language(language), font(font)
    {
        TagReader read(text, tags, usual);
        chars = std::move(read.chars);
        out.styles = std::move(read.styles);
        out.length = text.size();
        isDisplayed = std::any_of(chars.begin(), chars.end(), [&](auto& c) {        // Hebrew names in other languages come as they were typed
            return IsJoinedForm(c.letter) || (language == "IW" && c.letter >= 0x5d0 && c.letter <= 0x5ea);
        });
        FindBreaks();
        size_t paragraph = 0;
        for (size_t i = 0; i < chars.size();) {
            i = AddPiece(i);
            if (!out.pieces.back().endsLine && i < chars.size()) continue;
            isDisplayed ? OrderAsShown(paragraph) : OrderAsRead(paragraph);
            paragraph = out.pieces.size();
        }
    }

private:
    /// Where a line may end. Thai words are known, though there are no blanks between them, and what belongs together in
    /// Japanese; Korean words are kept whole.
    void FindBreaks()
    {
        breaks.assign(chars.size() + 1, false);
        UErrorCode error = U_ZERO_ERROR;
        static const std::unique_ptr<icu::BreakIterator> iterator(icu::BreakIterator::createLineInstance(icu::Locale("ja@lw=phrase"), error));
        if (!iterator) return;
        icu::UnicodeString source;
        std::vector<size_t> origin;                 // of each of its units, in chars
        for (size_t i = 0; i < chars.size(); ++i) source.append(UChar32(chars[i].letter)), origin.resize(size_t(source.length()), i);
        origin.push_back(chars.size());
        iterator->setText(source);
        for (int32_t at = iterator->first(); at != icu::BreakIterator::DONE; at = iterator->next()) {
            size_t i = origin[size_t(at)];
            auto isKorean = [](char32_t c) { return c >= 0xac00 && c <= 0xd7a3; };
            breaks[i] = i == 0 || i == chars.size() || !isKorean(chars[i - 1].letter) || !isKorean(chars[i].letter);
        }
    }

    /// Returns where the next one begins.
    size_t AddPiece(size_t from)
    {
        auto& piece = out.pieces.emplace_back();
        piece.source = chars[from].source;
        piece.firstGlyph = out.glyphs.size();
        piece.isBlank = IsBlank(chars[from].letter), piece.endsLine = chars[from].letter == U'\n';
        piece.mayBreakBefore = breaks[from] && !piece.isBlank;
        ways.push_back(Way::Either);
        size_t to = from + 1;
        while (!piece.endsLine && to < chars.size() && chars[to].letter != U'\n' && IsBlank(chars[to].letter) == piece.isBlank
            && (piece.isBlank || !breaks[to])) ++to;
        if (piece.endsLine) CountSize(piece, chars[from].style);
        else if (piece.isBlank) AddBlanks(piece, from, to);
        else AddWord(piece, from, to);
        piece.glyphs = out.glyphs.size() - piece.firstGlyph;
        return to;
    }

    void CountSize(Piece& piece, int style) const
    {
        float size = out.styles[size_t(style)].size;
        if (size > 0) piece.largest = std::max(piece.largest, size);
        else piece.hasOwnSize = true;
    }

    void Add(Piece& piece, ShapedGlyph glyph)
    {
        auto& style = out.styles[size_t(glyph.style)];
        if (style.bold && glyph.advance > 0) glyph.advance += 0.02f;
        (style.size > 0 ? piece.units : piece.ems) += glyph.advance * (style.size > 0 ? style.size : 1);
        CountSize(piece, glyph.style);
        out.lineHeight = std::max(out.lineHeight, glyph.face->lineHeight), out.sinks = std::max(out.sinks, glyph.face->sinks);
        out.glyphs.push_back(glyph);
    }

    void AddBlanks(Piece& piece, size_t from, size_t to)
    {
        auto* face = Fonts::For(U' ', language, font);
        for (size_t i = from; face && i < to; ++i) {
            char32_t letter = chars[i].letter;
            for (auto& blank : face->Shape(U" ", false, language)) {
                float width = letter == U'\t' ? 4 * blank.advance : letter == 0x3000 ? 1 : letter == 0x200b ? 0 : blank.advance;
                Add(piece, {face, blank.id, width, 0, 0, chars[i].source, chars[i].style, false});
            }
        }
    }

    /// What one face draws in one go.
    struct Run { size_t from, to; Face* face; int script, style; bool fromRight; };

    void AddWord(Piece& piece, size_t from, size_t to)
    {
        auto has = [&](auto what) { return std::any_of(&chars[from], &chars[from] + (to - from), [&](auto& c) { return what(c.letter); }); };
        bool isFromRight = has(IsFromRight), isFromLeft = !isFromRight && has([](char32_t c) { return u_isalpha(UChar32(c)); });
        ways.back() = isFromRight ? Way::FromRight : isFromLeft ? Way::FromLeft : Way::Either;
        auto runs = FindRuns(from, to, isFromRight);
        if (isFromRight && !isDisplayed) std::reverse(runs.begin(), runs.end());
        for (auto& run : runs)
            if (run.face) AddRun(piece, run);
    }

    std::vector<Run> FindRuns(size_t from, size_t to, bool isFromRight) const
    {
        std::vector<Run> runs;
        size_t start = from;                        // of the run to come
        for (size_t i = from; i < to; ++i) {
            char32_t letter = chars[i].letter;
            UErrorCode error = U_ZERO_ERROR;
            int script = uscript_getScript(UChar32(letter), &error);
            if (script == USCRIPT_INHERITED || u_charType(UChar32(letter)) == U_NON_SPACING_MARK) {
                bool comesFirst = runs.empty() || (isFromRight && isDisplayed);     // before the letter that it marks
                if (!comesFirst) runs.back().to = start = i + 1;
                continue;
            }
            // Signs beside letters read from right to left are turned round with them, unless that has been done.
            bool isSign = script == USCRIPT_COMMON && !u_isdigit(UChar32(letter));
            Run run{std::exchange(start, i + 1), i + 1, FaceOf(letter), script, chars[i].style,
                IsFromRight(letter) || (isSign && isFromRight && !isDisplayed)};
            if (!runs.empty()) {
                auto& last = runs.back();
                if (script == USCRIPT_COMMON) run.script = last.script;
                if (last.script == USCRIPT_COMMON) last.script = run.script;
                if (last.face == run.face && last.script == run.script && last.style == run.style && last.fromRight == run.fromRight) {
                    last.to = i + 1;
                    continue;
                }
            }
            runs.push_back(run);
        }
        if (runs.empty()) runs.push_back({from, to, FaceOf(chars[from].letter), USCRIPT_INHERITED, chars[from].style, false});
        runs.back().to = to;
        return runs;
    }

    Face* FaceOf(char32_t letter) const
    {
        auto* face = Fonts::For(Loosened({letter})[0], language, font);
        return face ? face : Fonts::For(U' ', language, font);      // shows its sign for what is missing
    }

    void AddRun(Piece& piece, const Run& run)
    {
        std::u32string letters;
        for (size_t i = run.from; i < run.to; ++i) letters += chars[i].letter;
        std::vector<size_t> order(letters.size());
        std::iota(order.begin(), order.end(), 0);
        if (run.fromRight && isDisplayed) std::reverse(order.begin(), order.end());

        std::u32string plain;
        std::vector<size_t> origin;                 // of each plain letter, in chars
        char32_t form = 0, letter = 0;              // the one before, joined and plain
        for (size_t i : order) {
            auto loose = Loosened({letters[i]});
            bool standApart = IsJoinedForm(form) && IsJoinedForm(letters[i]) && !JoinsOn(form) && !JoinsBack(letters[i]);
            if (standApart && WouldJoin(letter, loose[0])) plain += U'\x200c';       // so it was written
            plain += loose;
            origin.resize(plain.size(), run.from + i);
            if (u_charType(UChar32(loose[0])) != U_NON_SPACING_MARK) form = letters[i], letter = loose.back();
        }
        for (auto& glyph : run.face->Shape(plain, run.fromRight, language)) {
            auto& letter = chars[origin[glyph.letter]];
            Add(piece, {run.face, glyph.id, glyph.advance, glyph.x, glyph.y, letter.source, letter.style, run.fromRight && !isDisplayed});
        }
    }

    // ---- directions

    /// A text in display order is read from its right end, if its language is or most of its words are. Between them
    /// others may be read from left to right.
    void OrderAsShown(size_t from)
    {
        auto begin = out.pieces.begin() + ptrdiff_t(from), end = out.pieces.end();
        auto count = [&](Way way) { return std::count(ways.begin() + ptrdiff_t(from), ways.end(), way); };
        if (count(Way::FromRight) <= (uloc_isRightToLeft(language.c_str()) ? 0 : count(Way::FromLeft))) return;
        for (auto piece = begin; piece != end; ++piece) piece->level = 1, piece->fromRight = true;
        for (size_t i = from; i < ways.size(); ++i) {
            if (ways[i] != Way::FromLeft) continue;
            size_t first = i;
            for (size_t next = i; next < ways.size() && ways[next] != Way::FromRight; ++next)
                if (ways[next] == Way::FromLeft) i = next;
            for (size_t word = first; word <= i; ++word) out.pieces[word].level = 2;
            std::reverse(&out.pieces[first], &out.pieces[i] + 1);
        }
        if (end[-1].endsLine) --end;
        std::reverse(begin, end);
        for (auto piece = begin; piece != end; ++piece) piece->mayBreakBefore = piece != begin && piece[-1].isBlank;
    }

    /// Words that are read the same way keep together, with the numbers and blanks between them.
    void OrderAsRead(size_t from)
    {
        size_t to = ways.size();
        if (std::find(ways.begin() + ptrdiff_t(from), ways.end(), Way::FromRight) == ways.end()) return;
        auto next = [&](size_t i) {
            return size_t(std::find_if(ways.begin() + ptrdiff_t(i), ways.end(), [](Way way) { return way != Way::Either; }) - ways.begin());
        };
        Way whole = ways[next(from)], before = whole;
        for (size_t i = from; i < to; ++i) {
            size_t word = next(i);
            Way behind = word < to ? ways[word] : whole, way = before == behind ? before : whole;
            if (word == i) before = way = behind;
            auto& piece = out.pieces[i];
            piece.fromRight = whole == Way::FromRight;
            piece.level = way == Way::FromRight ? 1 : whole == Way::FromRight ? 2 : 0;
            for (size_t g = piece.firstGlyph; piece.isBlank && g < piece.firstGlyph + piece.glyphs; ++g) out.glyphs[g].backwards = piece.level == 1;
        }
    }

    enum class Way { Either, FromLeft, FromRight };
    std::vector<Way> ways;                          // of each piece
    std::vector<Char> chars;
    std::vector<bool> breaks;
    const std::string &language, &font;
    bool isDisplayed;                               // turned round and joined already
};

}

const ShapedText& ShapedText::Of(const std::string& text, const std::string& language, const std::string& font, bool tags, bool bold, bool italic)
{
    static Recent<std::string, ShapedText> known(500);
    return known.Get(language + ' ' + font + char('0' + tags + 2 * bold + 4 * italic) + text, [&] {
        return Shaper(text, language, font, tags, {.bold = bold, .italic = italic}).out;
    });
}

std::vector<Piece> ShapedText::Split(const Piece& word) const
{
    std::vector<Piece> parts;
    for (size_t i = word.firstGlyph; i < word.firstGlyph + word.glyphs; ++i) {
        auto& glyph = glyphs[i];
        float size = styles[size_t(glyph.style)].size;
        bool isNew = parts.empty() || parts.back().source != glyph.source;
        if (isNew) parts.push_back({.source = glyph.source, .firstGlyph = i, .fromRight = word.fromRight, .level = word.level});
        auto& part = parts.back();
        ++part.glyphs;
        (size > 0 ? part.units : part.ems) += glyph.advance * (size > 0 ? size : 1);
        part.largest = std::max(part.largest, size), part.hasOwnSize |= size == 0;
    }
    if (word.level % 2) std::reverse(parts.begin(), parts.end());
    if (!parts.empty()) parts.front().mayBreakBefore = word.mayBreakBefore;
    return parts;
}
