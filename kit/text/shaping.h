#pragma once
#include "kit/text/fonts.h"

/// What tags say of letters.
struct LetterStyle {
    float size = 0;                                 // in units; 0: that of the whole text
    bool bold = false, italic = false, hasColor = false;
    Color color;
    bool operator==(const LetterStyle&) const = default;
};

struct ShapedGlyph {
    Face* face;
    unsigned id;
    float advance, x, y;                            // in ems
    size_t source;                                  // its letter's place in the text, in bytes, tags included
    int style;
    bool backwards;                                 // the next letter stands at its left
};

/// What stays together on a line: a word, or the blanks behind it.
struct Piece {
    size_t source = 0;
    size_t firstGlyph = 0, glyphs = 0;              // from left to right
    float ems = 0, units = 0;                       // its width: of letters in the text's own size, and of those whose tags name one
    float largest = 0;                              // size named by a tag
    bool hasOwnSize = false;                        // some letter is of the text's own size
    bool isBlank = false, endsLine = false, mayBreakBefore = false;
    bool fromRight = false;                         // its paragraph is read so
    std::uint8_t level = 0;                         // odd: from right to left; even: from left to right, within one that is odd

    float Width(float size, float factor) const { return ems * size + units * factor; }
    float Size(float size, float factor) const { return std::max(hasOwnSize ? size : 0, largest * factor); }
};

/// A text ready to be broken into lines, in the order in which it is read.
struct ShapedText {
    std::vector<Piece> pieces;
    std::vector<ShapedGlyph> glyphs;
    std::vector<LetterStyle> styles;
    size_t length = 0;                              // in bytes
    float lineHeight = 1.15f;                       // in ems
    float sinks = 0;                                // so much lower than with capitals in the middle of their line

    /// Shaping is the dear part and depends on neither size nor box: so it is done once and remembered.
    static const ShapedText& Of(const std::string& text, const std::string& language, const std::string& font, bool tags, bool bold, bool italic);
    /// A word letter by letter, for lines on which it finds no room.
    std::vector<Piece> Split(const Piece& word) const;
};
