#pragma once
#include "kit/kit.h"

/// What gives way, and how far, when a letter is set on its sheet.
class LetterRules : public Component {
public:
    float minLineSpacingFactor = 0.9f;              // lines come so much closer before letters become smaller
    float paddedLineSpacingFloor = 0.8f;            // or even so much, if a margin can stay for it
    float exactSizeLineSpacingFloor = 0.8f;         // or if the size is given
    float maxFillSpacingGain = 0.2f;                // and so much further apart when more than a line stays free
    float verticalSafetyMargin = 3;
    float highlightScale = 1.05f;                   // of coloured phrases
    std::string highlightColour = "#e8345c";        // empty: as the text has it
    bool rtlFillLikePloverbay = true;               // read from the right: shorter lines, and more of them
    float rtlLineWidth = 0.8f;                      // so short
    bool rtlFillToPill = true;                      // and down to the thanks
    float rtlKeepGapAbovePill = 0, rtlFillMaxSpacingFactor = 1.3f;

    void Bind(Binder& b) override;
};

/// Sets a letter as large as its sheet allows. Coloured phrases grow with it.
class LetterFit {
public:
    struct Sheet { float width, height, padding = 0, below = 0, lift = 0; };    // margins that are nice to have, and how far it may run on
    struct Type { int smallest, largest; float spacing = 1; int fixed = 0; bool exact = false; };      // a fixed size may shrink unless it is exact
    struct Set { int size; float spacing, width, height, overflow = 0; };

    LetterFit(std::string words, const TextSetting& face, const LetterRules& rules) : words(std::move(words)), face(face), rules(rules) {}

    Set Fit(const Sheet& sheet, const Type& type) const;
    /// The same for what is read from the right. All of it is drawn at this scale.
    Set FitFromRight(const Sheet& sheet, const Type& type, float scale) const;
    /// Its words at a size, with their tags.
    std::string At(int size) const;

private:
    TextLayout Lay(const Set& set) const;
    float Height(const Set& set) const { return Lay(set).height + rules.verticalSafetyMargin; }
    std::optional<Set> Largest(Vec3 room, int largest, int smallest, float spacing, float closest) const;
    std::optional<Set> FitWithSidePadding(const Sheet& sheet, const Type& type) const;
    Set Open(Set set, float widest, float step) const;
    Set SpreadToFill(Set set) const;
    Set Fill(Set set, const Type& type, int largest, float freeLines) const;

    std::string words;                              // coloured phrases between <color=..> and </color>
    TextSetting face;
    const LetterRules& rules;
};
