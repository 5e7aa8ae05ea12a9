#include "kit/text/fonts.h"
#include "kit/files/pack.h"
#include "kit/kit.h"
#include "kit/text/recent.h"
#include "kit/text/rtl.h"
#include <ft2build.h>
#include <hb-ot.h>
#include <sstream>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

// ---- a face

struct Face::Insides {
    hb_font_t* font = nullptr;
    float units = 1;                                // an em
    std::string_view bytes;
    FT_Face drawing = nullptr;                      // only once something is drawn of it
    bool isTorn = false;                            // some of its glyphs cannot be drawn
    Recent<std::u32string, std::vector<Glyph>> words{4000};
    std::unordered_map<std::uint64_t, Rect> inks;
    ~Insides()
    {
        hb_font_destroy(font);
        if (drawing) FT_Done_Face(drawing);
    }
};

Face::Face(std::string name, float thin, float lineHeight, float sinks) : name(std::move(name)), thin(thin), lineHeight(lineHeight), sinks(sinks) {}
Face::~Face() = default;

/// Whether all tables that its head names lie within the file. Else some letters would be blank without a word.
static bool IsWhole(std::string_view file)
{
    auto number = [&](size_t at, size_t bytes) {
        size_t all = 0;
        for (size_t i = at; i < at + bytes; ++i) all = all << 8 | (i < file.size() ? std::uint8_t(file[i]) : 0);
        return all;
    };
    size_t head = 12, entry = 16, tables = number(4, 2), end = head + entry * tables;
    for (size_t at = head; at < head + entry * tables; at += entry) end = std::max(end, number(at + 8, 4) + number(at + 12, 4));
    return end <= file.size();
}

bool Face::Open()
{
    if (insides || isBroken) return !isBroken;
    auto path = "fonts/" + name + ".ttf";
    auto bytes = Assets::Read(path).value_or("");
    auto* blob = hb_blob_create(bytes.data(), unsigned(bytes.size()), HB_MEMORY_MODE_READONLY, nullptr, nullptr);
    auto* tables = hb_face_create(blob, 0);
    isBroken = !IsWhole(bytes) || hb_face_get_glyph_count(tables) == 0;
    if (isBroken && !bytes.empty()) Log::Fail("the font " + path + " is damaged");
    if (!isBroken) {
        insides = std::make_unique<Insides>();
        insides->bytes = bytes;
        insides->font = hb_font_create(tables);
        insides->units = float(hb_face_get_upem(tables));
    }
    hb_face_destroy(tables);
    hb_blob_destroy(blob);
    return !isBroken;
}

bool Face::Has(char32_t letter)
{
    hb_codepoint_t glyph;
    return Open() && hb_font_get_nominal_glyph(insides->font, letter, &glyph);
}

static std::vector<Face::Glyph> ShapeWord(hb_font_t* font, float units, const std::u32string& letters, bool rightToLeft, const std::string& language)
{
    static auto* buffer = hb_buffer_create();
    hb_buffer_clear_contents(buffer);
    hb_buffer_add_utf32(buffer, reinterpret_cast<const std::uint32_t*>(letters.data()), int(letters.size()), 0, int(letters.size()));
    hb_buffer_set_direction(buffer, rightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    hb_buffer_guess_segment_properties(buffer);
    bool isTold = hb_buffer_get_script(buffer) != HB_SCRIPT_MALAYALAM;         // its face forms no conjuncts when it knows the language
    hb_buffer_set_language(buffer, isTold ? hb_language_from_string(language.data(), int(language.size())) : HB_LANGUAGE_INVALID);
    hb_shape(font, buffer, nullptr, 0);
    unsigned count = 0;
    auto* infos = hb_buffer_get_glyph_infos(buffer, &count);
    auto* places = hb_buffer_get_glyph_positions(buffer, &count);
    std::vector<Face::Glyph> glyphs(count);
    for (unsigned i = 0; i < count; ++i)
        glyphs[i] = {infos[i].codepoint, infos[i].cluster, float(places[i].x_advance) / units,
            float(places[i].x_offset) / units, float(places[i].y_offset) / units};
    return glyphs;
}

const std::vector<Face::Glyph>& Face::Shape(const std::u32string& letters, bool rightToLeft, const std::string& language)
{
    static const std::vector<Glyph> nothing;
    if (!Open()) return nothing;
    auto key = letters + (rightToLeft ? U'<' : U'>');
    for (char c : language) key += char32_t(c);
    return insides->words.Get(key, [&] { return ShapeWord(insides->font, insides->units, letters, rightToLeft, language); });
}

Rect Face::Ink(unsigned glyph, float slant)
{
    if (!Open()) return {};
    auto [known, isNew] = insides->inks.try_emplace(std::uint64_t(slant * 1000) << 32 | glyph);
    auto& ink = known->second;
    hb_glyph_extents_t e;
    if (!isNew || !hb_font_get_glyph_extents(insides->font, glyph, &e)) return ink;
    float units = insides->units;
    ink = {float(e.x_bearing) / units, float(e.y_bearing + e.height) / units, float(e.width) / units, -float(e.height) / units};
    if (slant == 0 || ink.width <= 0) return ink;
    float left = ink.x + ink.width + slant, right = ink.x - slant;
    for (auto& s : Trace(glyph, 0.03f)) left = std::min(left, s.toX + s.toY * slant), right = std::max(right, s.toX + s.toY * slant);
    return ink = {left, ink.y, right - left, ink.height};
}

namespace {

/// Walks along the curves of an outline.
struct Tracer {
    float units, longest;
    std::vector<Face::Step> steps;
    Vec3 pen;

    static Vec3 At(const FT_Vector* v, float units) { return {float(v->x) / units, float(v->y) / units}; }

    template <class Curve> void Go(Curve curve, float length)
    {
        int count = std::clamp(int(std::ceil(length / longest)), 1, 500);
        for (int i = 1; i <= count; ++i) {
            Vec3 next = curve(float(i) / float(count));
            steps.push_back({pen.x, pen.y, next.x, next.y});
            pen = next;
        }
    }
    static int Move(const FT_Vector* to, void* self) { auto& t = *static_cast<Tracer*>(self); return t.pen = At(to, t.units), 0; }
    static int Line(const FT_Vector* to, void* self)
    {
        auto& t = *static_cast<Tracer*>(self);
        Vec3 a = t.pen, b = At(to, t.units);
        return t.Go([=](float part) { return a + (b - a) * part; }, (b - a).Length()), 0;
    }
    static int Conic(const FT_Vector* by, const FT_Vector* to, void* self)
    {
        auto& t = *static_cast<Tracer*>(self);
        Vec3 a = t.pen, b = At(by, t.units), c = At(to, t.units);
        return t.Go([=](float p) { float q = 1 - p; return a * (q * q) + b * (2 * q * p) + c * (p * p); }, (b - a).Length() + (c - b).Length()), 0;
    }
    static int Cubic(const FT_Vector* by, const FT_Vector* then, const FT_Vector* to, void* self)
    {
        auto& t = *static_cast<Tracer*>(self);
        Vec3 a = t.pen, b = At(by, t.units), c = At(then, t.units), d = At(to, t.units);
        return t.Go([=](float p) { float q = 1 - p; return a * (q * q * q) + b * (3 * q * q * p) + c * (3 * q * p * p) + d * (p * p * p); },
                    (b - a).Length() + (c - b).Length() + (d - c).Length()), 0;
    }
};

}

std::vector<Face::Step> Face::Trace(unsigned glyph, float longest)
{
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    if (!Open()) return {};
    auto& face = insides->drawing;
    if (!face) FT_New_Memory_Face(library, reinterpret_cast<const FT_Byte*>(insides->bytes.data()), FT_Long(insides->bytes.size()), 0, &face);
    if (!face || FT_Load_Glyph(face, glyph, FT_LOAD_NO_SCALE) || face->glyph->format != FT_GLYPH_FORMAT_OUTLINE) {
        if (!std::exchange(insides->isTorn, true)) Log::Fail("the font fonts/" + name + ".ttf is damaged: letters are missing");
        return {};
    }
    static constexpr FT_Outline_Funcs walk{Tracer::Move, Tracer::Line, Tracer::Conic, Tracer::Cubic, 0, 0};
    Tracer tracer{insides->units, longest, {}, {}};
    FT_Outline_Decompose(&face->glyph->outline, &walk, &tracer);
    return std::move(tracer.steps);
}

// ---- all of them

/// Lines of the table: a face, how thin it is, how high its lines are, how low it stands on them, and the languages for
/// which it goes before the others.
static const auto& Faces()
{
    struct Known {
        std::unique_ptr<Face> face;
        std::vector<std::string> languages;
        bool IsOf(const std::string& language) const { return std::find(languages.begin(), languages.end(), language) != languages.end(); }
    };
    static const auto faces = [] {
        std::vector<Known> all;
        std::istringstream table(std::string(Assets::Read("fonts/fonts.txt").value_or("")));
        for (std::string line; std::getline(table, line);) {
            std::istringstream fields(line);
            std::string name, language;
            float thin = 0, lineHeight = 1.15f, sinks = 0;
            fields >> name >> thin >> lineHeight >> sinks;
            auto& known = all.emplace_back(Known{std::make_unique<Face>(name, thin, lineHeight, sinks), {}});
            while (fields >> language) known.languages.push_back(language);
        }
        return all;
    }();
    return faces;
}

/// Many a face has a few Greek letters for sums. Words want all theirs from one that can write Greek.
static bool Writes(Face& face, char32_t letter)
{
    bool isGreek = letter >= 0x370 && letter < 0x400;
    return face.Has(letter) && (!isGreek || face.Has(U'ή'));
}

/// The first face goes before all: so digits and Latin letters look the same everywhere.
Face* Fonts::For(char32_t letter, const std::string& language, const std::string& font)
{
    if (!font.empty())
        for (auto& f : Faces())
            if (f.face->name == font && Writes(*f.face, letter)) return f.face.get();
    static std::unordered_map<std::string, std::unordered_map<char32_t, Face*>> known;
    auto [found, isNew] = known[language].try_emplace(letter);
    if (!isNew) return found->second;
    auto& faces = Faces();
    auto isOwn = [&](auto& f) { return &f == &faces[0] || f.IsOf(language); };
    for (bool own : {true, false})
        for (auto& f : faces)
            if (isOwn(f) == own && Writes(*f.face, letter)) return found->second = f.face.get();
    return nullptr;
}

bool Fonts::HasOwn(const std::string& language)
{
    return std::any_of(Faces().begin(), Faces().end(), [&](auto& f) { return f.IsOf(language); });
}

bool Fonts::CanShow(const std::string& text, const std::string& language)
{
    auto letters = Loosened(ToUtf32(text));
    return std::all_of(letters.begin(), letters.end(), [&](char32_t letter) { return letter <= U' ' || For(letter, language); });
}
