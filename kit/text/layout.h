#pragma once
#include "kit/scene/values.h"
#include "kit/text/fonts.h"

struct BrokenText;
struct ShapedText;

enum class TextAlign { UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter, LowerRight };
constexpr auto Names(TextAlign)
{
    return std::array{"upper left", "upper center", "upper right", "left", "center", "right", "lower left", "lower center", "lower right"};
}

/// All that decides where letters stand, but for the letters and the box.
struct TextSetting {
    float size = 30;                                // of the letters, in canvas units
    bool bestFit = false;                           // the largest whole size that finds room between these two, in place of `size`
    float minSize = 10, maxSize = 40;
    float lineSpacing = 1;
    bool wraps = true;                              // else lines run on beyond the box
    bool cuts = false;                              // what finds no room below is left out
    bool tags = true;                               // <b> <i> <size=..> <color=..>
    bool bold = false, italic = false;
    TextAlign align = TextAlign::MiddleCenter;
    bool byInk = false;                             // aligned by what is seen of the letters
    std::string language;                           // chooses the faces, too; empty: the one of the game
    std::string font;                               // a face that is asked for each letter before the others
    bool operator==(const TextSetting&) const = default;
};

/// Where each letter of a text stands, without drawing it. The text component draws exactly this.
class TextLayout {
public:
    TextLayout(const std::string& text, const TextSetting& setting, Vec3 box);

    struct Letter {
        Face* face;
        unsigned glyph;
        Vec3 pen;                                   // from the middle of the box
        float size, advance;                        // in units
        float bold, slant;                          // so many ems wider, and leaning so much
        Color color;
        bool hasColor, backwards;                   // the next one stands at its left
        size_t source;                              // its place in the text, in bytes, tags included
    };
    struct Line {
        size_t first;                               // place in the text, in bytes, tags included
        float top, height, width;                   // top from the middle of the box
        float left;
        size_t firstLetter;
    };
    std::vector<Letter> letters;                    // line by line, from left to right
    std::vector<Line> lines;
    float width = 0, height = 0;                    // that the text takes
    float size = 0;                                 // of its letters, after best fit
    bool breaksWords = false;                       // those that find no room on a line of their own

    /// The rectangle around all that is seen of the letters, from the middle of the box.
    Rect Ink() const;

    /// The room that a text wants: as wide as it runs on one line, and as high as it gets when it is so wide.
    static float PreferredWidth(const std::string& text, TextSetting setting);
    static float PreferredHeight(const std::string& text, const TextSetting& setting, float width);

    /// Where the pen stands before a place in the text; for carets.
    Vec3 PenAt(size_t source) const;

private:
    void AddLine(const ShapedText& text, const BrokenText& broken, size_t number, const TextSetting& setting, Vec3 at);
};
