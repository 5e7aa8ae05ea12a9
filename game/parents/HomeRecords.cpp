#include "game/parents/HomeRecords.h"

REGISTER(TopSpacing)
REGISTER(CentrePanelLayout)
REGISTER(SquareLayout)
REGISTER(CharacterShareLayout)
REGISTER(LanguageOverride)

void TopSpacing::Bind(Binder& b)
{
    b("barEdgeBelowRect", barEdgeBelowRect)("normalTopGap", normalTopGap)("normalBottomMargin", normalBottomMargin)
     ("contentBottomInset", contentBottomInset)("squareTopGap", squareTopGap);
}

void CentrePanelLayout::Bind(Binder& b)
{
    b("gapToLeftColumn", gapToLeftColumn)("gapToRightColumn", gapToRightColumn)("topOffset", topOffset)("height", height)
     ("titleTopInset", titleTopInset)("titleHeight", titleHeight)("titleSideInset", titleSideInset)
     ("titleMaxFontSize", titleMaxFontSize)("titleMinFontSize", titleMinFontSize)
     ("bodyTopGap", bodyTopGap)("bodySideInset", bodySideInset)("bodyBottomGapAboveCloud", bodyBottomGapAboveCloud)
     ("bodyLineSpacing", bodyLineSpacing)("bodyMinFontSize", bodyMinFontSize)("bodyExtraSidePadding", bodyExtraSidePadding)
     ("bodyMinGapAbovePill", bodyMinGapAbovePill)("bodySizeFloorLift", bodySizeFloorLift)
     ("signatureHeight", signatureHeight)("speechGapAbovePill", speechGapAbovePill)
     ("cloudHeight", cloudHeight)("cloudBottomBelowPanel", cloudBottomBelowPanel)("cloudWidthInset", cloudWidthInset)
     ("pillSize", pillSize)("pillOffset", pillOffset)("heartOffset", heartOffset)("heartSize", heartSize)
     ("noteTextMaxFontSize", noteTextMaxFontSize)("noteTextOffset", noteTextOffset)("noteTextSize", noteTextSize)("buttonsOffsetX", buttonsOffsetX);
}

void SquareLayout::Bind(Binder& b)
{
    b("leftPadding", leftPadding)("rightPadding", rightPadding)("columnGap", columnGap)
     ("rightColumnMaxWidth", rightColumnMaxWidth)("cardMaxWidth", cardMaxWidth)("cardGap", cardGap)
     ("cardsBottomMargin", cardsBottomMargin)("cardsOffsetX", cardsOffsetX)("minDescriptionHeight", minDescriptionHeight)
     ("buttonsGapAboveCards", buttonsGapAboveCards)("buttonScale", buttonScale)("buttonSpacing", buttonSpacing)
     ("buttonLabelMaxFontSize", buttonLabelMaxFontSize)("titleTopOffset", titleTopOffset)
     ("cloudGapAboveButtons", cloudGapAboveButtons)("panelContentScale", panelContentScale)
     ("titleMaxFontSize", titleMaxFontSize)("titleShiftY", titleShiftY)("bodyShiftY", bodyShiftY)
     ("rightColumnTopOffset", rightColumnTopOffset)("bodyMaxFontSize", bodyMaxFontSize)
     ("portraitDesignHeight", portraitDesignHeight)("portraitMaxAspect", portraitMaxAspect)
     ("landscapeMaxAspect", landscapeMaxAspect);
}

void CharacterShareLayout::Bind(Binder& b)
{
    b("enabled", enabled)("titleTopY", titleTopY)("titleSize", titleSize)("titleMinFontSize", titleMinFontSize)("titleMaxFontSize", titleMaxFontSize)
     ("row1CentreY", row1CentreY)("row2CentreY", row2CentreY)("buttonSize", buttonSize)("buttonSpacing", buttonSpacing);
}

void LanguageOverride::Bind(Binder& b)
{
    b("languageCode", languageCode)("normal", normal)("wide", wide)("square", square)("tablet", tablet)
     ("minFontSizeOverride", minFontSizeOverride)("maxFontSizeOverride", maxFontSizeOverride)("bodyExtendIntoCloud", bodyExtendIntoCloud)
     ("lineBreakBefore", lineBreakBefore)("paragraphGapAfter", paragraphGapAfter)("paragraphGapSize", paragraphGapSize);
}

std::string LanguageOverride::PrepareLines(std::string letter) const
{
    for (auto& phrase : lineBreakBefore)
        for (size_t at = 0; (at = letter.find(" " + phrase, at)) != letter.npos; ++at) letter[at] = '\n';
    for (auto& phrase : paragraphGapAfter)
        if (auto at = letter.find(phrase + "\n"); at != letter.npos)
            letter.insert(at + phrase.size() + 1, "<size=1> </size><size=" + std::to_string(std::max(1, paragraphGapSize)) + ">\n</size>");
    return letter;
}
