#pragma once
#include <memory>
#include <string>
#include <vector>

class Texture;
struct Pixels;

/// A drawn letter: a field of distances to its edge, in an atlas of them. Sizes are in ems.
struct GlyphPicture {
    std::shared_ptr<Texture> page;
    float u = 0, v = 0, uWidth = 0, vHeight = 0;
    float left = 0, bottom = 0, width = 0, height = 0;              // from the pen
};

/// A font file. Opened when its first letter is needed.
class Face {
public:
    Face(std::string name, float thin);
    ~Face();

    bool Has(char32_t letter);
    struct Shaped { unsigned glyph, cluster; float advance, x, y; };
    std::vector<Shaped> Shape(const std::u32string& text, bool rightToLeft, const std::string& language);
    const GlyphPicture& Picture(unsigned glyph);

    const std::string name;
    const float thin;                               // so many ems its strokes want to be wider, to stand beside the others
    static constexpr int base = 64, range = 12;     // pixels an em, and how far the fields reach

private:
    bool Open();
    struct Insides;
    std::unique_ptr<Insides> insides;
    std::string path;
    bool failed = false;
};

/// All faces of the game, in the order in which a letter is looked for.
class Fonts {
public:
    static inline std::string language = "EN";      // of all texts that name none of their own

    /// The face that draws this letter in a language; the first one when none has it.
    static Face* For(char32_t letter, const std::string& language);
    /// Whether any face has it.
    static bool Has(char32_t letter);
};
