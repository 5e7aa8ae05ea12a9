#pragma once
#include "kit/scene/values.h"
#include <cstdint>
#include <string>
#include <vector>

/// A font file. It is opened when its first letter is needed. Measures are in ems, from the pen.
class Face {
public:
    Face(std::string name, float thin, float lineHeight, float sinks = 0);
    ~Face();

    bool Has(char32_t letter);

    struct Glyph { unsigned id, letter; float advance, x, y; };     // letter: the first of those that it stands for
    /// How the letters of a word look together, from left to right.
    const std::vector<Glyph>& Shape(const std::u32string& letters, bool rightToLeft, const std::string& language);
    /// What is seen of a glyph that leans so much.
    Rect Ink(unsigned glyph, float slant = 0);

    /// The outlines of a glyph, in short straight steps of so many ems at most. What they go round any way is filled.
    struct Step { float fromX, fromY, toX, toY; };
    std::vector<Step> Trace(unsigned glyph, float longest);

    const std::string name;
    const float thin;                               // its strokes want to be so much wider, to stand beside those of the others
    const float lineHeight;                         // some scripts pile up their letters
    const float sinks;                              // so much lower on a line, if marks mostly stand above

private:
    bool Open();
    struct Insides;
    std::unique_ptr<Insides> insides;
    bool isBroken = false;
};

/// All faces of the game. A letter is taken from the first that has its alphabet; some languages have a face that goes before.
class Fonts {
public:
    static inline std::string language = "EN";      // of all texts that name none of their own

    /// None when no face has the letter. One that is named goes before all.
    static Face* For(char32_t letter, const std::string& language, const std::string& font = {});
    /// Whether a face goes before the others for this language.
    static bool HasOwn(const std::string& language);
    /// Whether there is a face for each letter.
    static bool CanShow(const std::string& text, const std::string& language = Fonts::language);
};
