#include "kit/text/fonts.h"
#include "kit/draw/texture.h"
#include "kit/files/pack.h"
#include "kit/kit.h"
#include <ft2build.h>
#include <hb-ft.h>
#include <hb-ot.h>
#include <sstream>
#include <unordered_map>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

// ---- distance fields

namespace {

struct Field { int width, height, left, top; std::vector<std::uint8_t> pixels; };      // 128 is the edge; one step out of 127 is `range` / 127 pixels

/// Made of a letter drawn `fine` times as large; left and top as the font library gives them.
Field DistanceField(const std::uint8_t* coverage, int pitch, int w, int h, int left, int top, int fine, int range)
{
    auto floored = [fine](int v) { return v >= 0 ? v / fine : -((fine - 1 - v) / fine); };
    Field f{0, 0, floored(left) - range, range - floored(-top), {}};
    int ox = left - f.left * fine, oy = f.top * fine - top;
    f.width = (ox + w + fine - 1) / fine + range;
    f.height = (oy + h + fine - 1) / fine + range;
    int W = f.width * fine, H = f.height * fine;
    constexpr float far = 1e5f;
    std::vector<float> distance[2] = {std::vector<float>(size_t(W) * H, far), std::vector<float>(size_t(W) * H, 0.f)};     // to the letter, and to its outside
    for (int y = 0; y < h; y++)
        for (int x = 0; x < w; x++) {
            float a = coverage[y * pitch + x] / 255.f;
            size_t i = size_t(y + oy) * W + x + ox;
            distance[0][i] = a == 0 ? far : std::max(0.f, .5f - a);
            distance[1][i] = a == 1 ? far : std::max(0.f, a - .5f);
        }
    for (auto& d : distance) {                      // down the columns, and up again
        for (int y = 1; y < H; y++)
            for (int x = 0; x < W; x++) d[size_t(y) * W + x] = std::min(d[size_t(y) * W + x], d[size_t(y - 1) * W + x] + 1);
        for (int y = H - 2; y >= 0; y--)
            for (int x = 0; x < W; x++) d[size_t(y) * W + x] = std::min(d[size_t(y) * W + x], d[size_t(y + 1) * W + x] + 1);
    }
    std::vector<float> bound(W + 1), height(W), squared[2] = {std::vector<float>(f.width), std::vector<float>(f.width)};
    std::vector<int> at(W + 1);
    f.pixels.resize(size_t(f.width) * f.height);
    for (int y = 0; y < f.height; y++) {            // along the rows: the lowest of the parabolas that stand on the columns
        for (int side = 0; side < 2; side++) {
            int k = -1;
            for (int x = 0; x < W; x++) {
                float e = distance[side][size_t(fine * y + fine / 2) * W + x];
                if (e > 3e4f) continue;
                height[x] = e * e;
                float cross = -far;
                for (; k >= 0; k--) {
                    int q = at[k];
                    cross = (height[x] - height[q] + float(x) * x - float(q) * q) / (2.f * (x - q));
                    if (cross > bound[k]) break;
                }
                at[k + 1] = x;
                bound[k + 1] = k < 0 ? -far : cross;
                k++;
            }
            for (int x = 0, j = 0; x < f.width; x++) {
                float X = float(fine * x + fine / 2);
                while (j < k && bound[j + 1] < X) j++;
                squared[side][x] = k < 0 ? far * far : height[at[j]] + (X - at[j]) * (X - at[j]);
            }
        }
        for (int x = 0; x < f.width; x++)
            f.pixels[size_t(y) * f.width + x] = std::uint8_t(std::clamp(128.5f + (std::sqrt(squared[1][x]) - std::sqrt(squared[0][x])) * 127 / (range * fine), 0.f, 255.f));
    }
    return f;
}

/// Where the fields stand: pages that fill row by row.
struct Shelf {
    static constexpr int size = 1024;
    std::shared_ptr<Texture> page;
    int x = 0, y = 0, row = 0;

    GlyphPicture Put(const Field& field)
    {
        if (x + field.width > size) x = 0, y += row + 1, row = 0;
        if (!page || y + field.height > size) page = Texture::OfBytes(size, size), x = y = row = 0;
        std::vector<std::uint8_t> upright(field.pixels.size());     // pictures begin below
        for (int r = 0; r < field.height; ++r)
            std::copy_n(&field.pixels[size_t(field.height - 1 - r) * field.width], field.width, &upright[size_t(r) * field.width]);
        page->WriteBytes(upright.data(), field.width, field.height, x, y);
        GlyphPicture picture{page, float(x) / size, float(y) / size, float(field.width) / size, float(field.height) / size};
        x += field.width + 1;
        row = std::max(row, field.height);
        return picture;
    }
};

Shelf& Pages()
{
    static Shelf shelf;
    return shelf;
}

FT_Library Library()
{
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    return library;
}

}

// ---- a face

struct Face::Insides {
    FT_Face face = nullptr;
    hb_font_t* font = nullptr;
    float units = 1000;
    std::unordered_map<unsigned, GlyphPicture> pictures;
    ~Insides()
    {
        if (font) hb_font_destroy(font);
        if (face) FT_Done_Face(face);
    }
};

Face::Face(std::string name, float thin) : name(std::move(name)), thin(thin), path("fonts/" + this->name + ".ttf") {}
Face::~Face() = default;

bool Face::Open()
{
    if (insides || failed) return !failed;
    auto bytes = Assets::Read(path);
    insides = std::make_unique<Insides>();
    failed = !bytes || FT_New_Memory_Face(Library(), reinterpret_cast<const FT_Byte*>(bytes->data()), FT_Long(bytes->size()), 0, &insides->face) != 0;
    if (failed) {
        if (bytes) Log::Fail("the font " + path + " is damaged");
        return false;
    }
    FT_Set_Pixel_Sizes(insides->face, 0, base * 3);
    insides->units = insides->face->units_per_EM;
    auto* tables = hb_ft_face_create_referenced(insides->face);
    insides->font = hb_font_create(tables);
    hb_face_destroy(tables);
    hb_ot_font_set_funcs(insides->font);
    hb_font_set_scale(insides->font, int(insides->units), int(insides->units));
    return true;
}

bool Face::Has(char32_t letter) { return Open() && FT_Get_Char_Index(insides->face, letter) != 0; }

std::vector<Face::Shaped> Face::Shape(const std::u32string& text, bool rightToLeft, const std::string& language)
{
    if (!Open()) return {};
    auto* buffer = hb_buffer_create();
    hb_buffer_add_utf32(buffer, reinterpret_cast<const std::uint32_t*>(text.data()), int(text.size()), 0, int(text.size()));
    hb_buffer_guess_segment_properties(buffer);
    hb_buffer_set_direction(buffer, rightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    if (language != "ML") hb_buffer_set_language(buffer, hb_language_from_string(language.c_str(), int(language.size())));      // its face forms no conjuncts when told
    hb_shape(insides->font, buffer, nullptr, 0);
    unsigned count = 0;
    auto* infos = hb_buffer_get_glyph_infos(buffer, &count);
    auto* places = hb_buffer_get_glyph_positions(buffer, &count);
    std::vector<Shaped> shaped;
    for (unsigned i = 0; i < count; ++i)
        shaped.push_back({infos[i].codepoint, infos[i].cluster, places[i].x_advance / insides->units, places[i].x_offset / insides->units, places[i].y_offset / insides->units});
    hb_buffer_destroy(buffer);
    return shaped;
}

const GlyphPicture& Face::Picture(unsigned glyph)
{
    auto [known, isNew] = insides->pictures.try_emplace(glyph);
    if (!isNew) return known->second;
    auto* face = insides->face;
    if (FT_Load_Glyph(face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0) return known->second;
    face->glyph->outline.flags &= ~FT_OUTLINE_OVERLAP;
    if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL) != 0 || !face->glyph->bitmap.width) return known->second;
    auto& bitmap = face->glyph->bitmap;
    auto field = DistanceField(bitmap.buffer, bitmap.pitch, int(bitmap.width), int(bitmap.rows), face->glyph->bitmap_left, face->glyph->bitmap_top, 3, range);
    auto& picture = known->second = Pages().Put(field);
    picture.left = float(field.left) / base;
    picture.width = float(field.width) / base;
    picture.height = float(field.height) / base;
    picture.bottom = float(field.top) / base - picture.height;
    return picture;
}

// ---- all of them

static const auto& Faces()
{
    struct Known { std::unique_ptr<Face> face; std::string languages; };
    static const auto faces = [] {
        std::vector<Known> all;
        std::istringstream table(std::string(Assets::Read("fonts/fonts.txt").value_or("")));
        std::string name, languages;
        for (float thin; table >> name >> thin && std::getline(table, languages);) all.push_back({std::make_unique<Face>(name, thin), languages});
        return all;
    }();
    return faces;
}

/// Languages that share letters have a face of their own for them.
Face* Fonts::For(char32_t letter, const std::string& language)
{
    static std::unordered_map<std::string, std::unordered_map<char32_t, Face*>> known;
    auto [face, isNew] = known[language].try_emplace(letter);
    if (!isNew) return face->second;
    auto& faces = Faces();
    if (faces.empty()) return nullptr;
    auto isOwn = [&](auto& f) { return !language.empty() && f.languages.find(language) != std::string::npos; };
    face->second = faces.front().face.get();
    if (face->second->Has(letter)) return face->second;
    for (bool own : {true, false})
        for (auto& f : faces)
            if (isOwn(f) == own && f.face->Has(letter)) return face->second = f.face.get();
    return face->second;
}

bool Fonts::Has(char32_t letter)
{
    auto* face = For(letter, language);
    return face && face->Has(letter);
}
