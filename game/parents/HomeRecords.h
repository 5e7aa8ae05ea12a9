#pragma once
#include "kit/kit.h"

// The figures of the parents' Home tab, in canvas units. Each kind is a component beside the layout, whose template names those
// that its pieces want otherwise.

/// Between the bar with the tabs and the rest.
class TopSpacing : public Component {
public:
    float barEdgeBelowRect = 3;                             // so much lower than the page's top the bar is seen to end
    float normalTopGap = 23, normalBottomMargin = 8, contentBottomInset = 11, squareTopGap = 20.4f;

    void Bind(Binder& b) override;
};

/// The sheet with the letter. Insets and sizes of its pieces count as drawn; near-square screens show them larger.
class CentrePanelLayout : public Component {
public:
    float gapToLeftColumn = 9, gapToRightColumn = 11, topOffset = 8, height = 397;
    float titleTopInset = 11, titleHeight = 40, titleSideInset = 12;
    int titleMaxFontSize = 32, titleMinFontSize = 12;
    float bodyTopGap = 4, bodySideInset = 4, bodyBottomGapAboveCloud = 0, bodyLineSpacing = 1.1f;
    int bodyMinFontSize = 14;
    float bodyExtraSidePadding = 10, bodyMinGapAbovePill = 6, bodySizeFloorLift = 24;
    float signatureHeight = 28, speechGapAbovePill = 10;    // who has written it, and the row that reads it aloud
    float cloudHeight = 96, cloudBottomBelowPanel = 4, cloudWidthInset = 1;
    Vec3 pillSize{495, 44}, pillOffset{-2, -15}, heartOffset{22, -3};
    float heartSize = 24;
    int noteTextMaxFontSize = 22;
    Vec3 noteTextOffset{13, 0}, noteTextSize{444, 34};
    float buttonsOffsetX = -1;

    void Bind(Binder& b) override;
};

/// Near-square screens: the sheet above the buttons and cards, and a strip at the right.
class SquareLayout : public Component {
public:
    float leftPadding = 19.4f, rightPadding = 8.1f, columnGap = 14.8f, rightColumnMaxWidth = 364.5f;
    float cardMaxWidth = 296, cardGap = 21.4f, cardsBottomMargin = 4.9f, cardsOffsetX = 4.4f;
    float minDescriptionHeight = 235, buttonsGapAboveCards = 16, buttonScale = 1.31f, buttonSpacing = 47;
    int buttonLabelMaxFontSize = 23;
    float titleTopOffset = 2.9f, cloudGapAboveButtons = -19.6f, panelContentScale = 1.25f;
    int titleMaxFontSize = 42;
    float titleShiftY = 3.9f, bodyShiftY = 5.8f, rightColumnTopOffset = 92.2f;
    int bodyMaxFontSize = 36;
    float portraitDesignHeight = 948.6f, portraitMaxAspect = 1.3f, landscapeMaxAspect = 1.4f;

    void Bind(Binder& b) override;
};

/// What stands in the white foot of the panel with the friends, counted from its middle.
class CharacterShareLayout : public Component {
public:
    bool enabled = true;
    float titleTopY = -65;
    Vec3 titleSize{252, 64};
    int titleMinFontSize = 10, titleMaxFontSize = 28;
    float row1CentreY = -157.6f, row2CentreY = -214.4f, buttonSize = 52, buttonSpacing = 6;

    void Bind(Binder& b) override;
};

/// What a language wants otherwise: one stands beside the layout for each that does.
class LanguageOverride : public Component {
public:
    std::string languageCode;
    // on each class of screens: line spacing and size, 0 is as all; 1 if even when it does not fit
    Vec3 normal, wide, square, tablet;
    int minFontSizeOverride = 0, maxFontSizeOverride = 0;
    float bodyExtendIntoCloud = 0;

    /// The letter with breaks and gaps of its own.
    std::string PrepareLines(std::string letter) const;

private:
    void Bind(Binder& b) override;

    std::vector<std::string> lineBreakBefore, paragraphGapAfter;        // phrases of it
    int paragraphGapSize = 7;
};
