#include "kit/text/rtl.h"
#include <algorithm>
#include <unicode/unistr.h>
#include <unicode/ushape.h>

std::u32string ToUtf32(std::string_view text)
{
    std::u32string out;
    for (size_t i = 0; i < text.size();) {
        auto lead = static_cast<unsigned char>(text[i++]);
        int more = lead < 0x80 ? 0 : lead >> 5 == 6 ? 1 : lead >> 4 == 14 ? 2 : lead >> 3 == 30 ? 3 : -1;
        char32_t letter = more < 1 ? lead : lead & (0x3f >> more);
        for (; more > 0 && i < text.size() && (text[i] & 0xc0) == 0x80; --more) letter = letter << 6 | (text[i++] & 0x3f);
        out += more ? U'\xfffd' : letter;
    }
    return out;
}

std::string ToUtf8(std::u32string_view text)
{
    std::string out;
    for (char32_t c : text) {
        if (c < 0x80) out += char(c);
        else if (c < 0x800) out += char(0xc0 | c >> 6), out += char(0x80 | (c & 0x3f));
        else if (c < 0x10000) out += char(0xe0 | c >> 12), out += char(0x80 | (c >> 6 & 0x3f)), out += char(0x80 | (c & 0x3f));
        else out += char(0xf0 | c >> 18), out += char(0x80 | (c >> 12 & 0x3f)), out += char(0x80 | (c >> 6 & 0x3f)), out += char(0x80 | (c & 0x3f));
    }
    return out;
}

std::u32string TurnRound(const std::u32string& text)
{
    std::u32string out, run;
    for (size_t i = text.size(); i-- > 0;) {
        char32_t c = text[i];
        if (c == U' ' || (c >= 0xfb50 && c <= 0xfeff)) {
            out.append(run.rbegin(), run.rend());
            run.clear();
            out += c;
        } else run += c;
    }
    out.append(run.rbegin(), run.rend());
    return out;
}

std::u32string JoinLetters(const std::u32string& text, Digits digits)
{
    auto source = icu::UnicodeString::fromUTF32(reinterpret_cast<const UChar32*>(text.data()), int32_t(text.size()));
    std::u16string joined(size_t(source.length()) * 2 + 2, 0);
    UErrorCode error = U_ZERO_ERROR;
    int32_t length = u_shapeArabic(source.getBuffer(), source.length(), joined.data(), int32_t(joined.size()),
                                   U_SHAPE_LETTERS_SHAPE | U_SHAPE_TEXT_DIRECTION_LOGICAL | U_SHAPE_LENGTH_GROW_SHRINK, &error);
    if (U_FAILURE(error)) return text;
    std::u32string out;
    for (int32_t i = 0; i < length; ++i) out += joined[size_t(i)];
    static constexpr char32_t urdu[] = {0x660, 0x661, 0x662, 0x663, 0xa001, 0x6f5, 0x666, 0xa002, 0x668, 0x669};
    for (char32_t& c : out) {
        if (c == 0x621) c = 0xfe80;                 // three that the library leaves as they are
        if (c == 0x6c2) c = 0xfba4;
        if (c == 0x6c3) c = 0xfba6;
        if (c < U'0' || c > U'9' || digits == Digits::Latin) continue;
        c = digits == Digits::Urdu ? urdu[c - U'0'] : c - U'0' + (digits == Digits::Arabic ? 0x660 : 0x6f0);
    }
    return out;
}
