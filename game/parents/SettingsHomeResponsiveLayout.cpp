#include "game/parents/SettingsHomeResponsiveLayout.h"
#include "game/frame/ResolutionDetector.h"
#include "game/localisation/ArabicLanguageController.h"
#include "game/localisation/Words.h"
#include "kit/ui/arrange.h"

REGISTER(SettingsHomeResponsiveLayout)

using Mode = SettingsHomeResponsiveLayout::LayoutMode;

void SettingsHomeResponsiveLayout::Bind(Binder& b)
{
    b("mainHome", mainHome)("leftColumn", leftColumn)("rightColumn", rightColumn)("centerColumn", centerColumn)
     ("socialHolder", socialHolder)("bottomRow", bottomRow)("thankYouNote", thankYouNote)("notePill", notePill)
     ("noteHeart", noteHeart)("signature", signature)("speech", speech)("titleRect", titleRect)("bodyText", bodyText)
     ("noteTextRect", noteTextRect)("cardColoring", cardColoring)("cardWorksheets", cardWorksheets)
     ("charactersPanel", charactersPanel)("merchCard", merchCard)("sharePanelBg", sharePanelBg)
     ("socialPanelShop", socialPanelShop)("socialPanelNoShop", socialPanelNoShop)("designWidth", designWidth)
     ("longProfileWidthTolerance", longProfileWidthTolerance)("tabletMaxAspect", tabletMaxAspect)
     ("leftColumnWidth", leftColumnWidth)("rightColumnWidth", rightColumnWidth)("normalProfile", normalProfile)
     ("longProfile", longProfile);
}

void SettingsHomeResponsiveLayout::AtCreation()
{
    topSpacing = object->Get<TopSpacing>(), centrePanel = object->Get<CentrePanelLayout>(), square = object->Get<SquareLayout>();
    characterShare = object->Get<CharacterShareLayout>(), letter = object->Get<LetterRules>();
}

static bool IsRightToLeft() { return ArabicLanguageController::IsReadFromRight(LocaleManager::Code()); }

static void Put(Object& piece, Vec3 place, Vec3 size)
{
    piece.position = place;
    SetFullSize(piece, size);
}

// ---- when

Mode SettingsHomeResponsiveLayout::CurrentMode() const
{
    if (ResolutionDetector::Instance().screenType <= ScreenType::ExtraTall) return Mode::Square;
    return mainHome->Parent()->FullSize().x > designWidth + longProfileWidthTolerance ? Mode::Long : Mode::Normal;
}

bool SettingsHomeResponsiveLayout::IsNormalModeTablet() const
{
    return lastAppliedMode == Mode::Normal && float(Screen::width) < tabletMaxAspect * float(Screen::height);
}

SettingsHomeResponsiveLayout::View SettingsHomeResponsiveLayout::Look() const
{
    return {mainHome->Parent()->FullSize(), socialHolder->position, CurrentMode(), charactersPanel->IsActive(),
        LocaleManager::Code(), titleRect->text, noteTextRect->text};
}

void SettingsHomeResponsiveLayout::BeforeDrawing()
{
    if (known == Look()) return;
    Apply();
    known = Look();
}

void SettingsHomeResponsiveLayout::Apply()
{
    authored.Capture({mainHome, leftColumn, rightColumn, socialHolder, centerColumn, bottomRow, cardColoring, cardWorksheets,
                      charactersPanel, merchCard, sharePanelBg,
                      socialPanelShop, socialPanelNoShop},
                     {cardColoring, cardWorksheets, charactersPanel, merchCard, sharePanelBg, bottomRow, socialPanelShop, socialPanelNoShop});
    auto mode = CurrentMode();
    if (std::exchange(lastAppliedMode, mode) == Mode::Square && mode != Mode::Square) authored.Restore();
    lastTabBarFitScale = 1, rtlExtraPanelHeight = 0;
    if (mode == Mode::Square) ApplySquare();
    else LayoutNormalOrLong(mode);

    if (IsNormalModeTablet() && IsRightToLeft() && lastRtlOverflow > 0 && lastSpareHeight > 0) {
        rtlExtraPanelHeight = std::min(lastRtlOverflow + 1, lastSpareHeight);
        LayoutNormalOrLong(mode);
    }
    ApplyCharacterShare();
}

// ---- three columns

/// As large as there is room below the tabs, and never enlarged.
void SettingsHomeResponsiveLayout::FitUnderTabBar()
{
    Vec3 area = mainHome->Parent()->FullSize();
    float height = mainHome->FullSize().y, content = height - centrePanel->topOffset - topSpacing->contentBottomInset;
    float barGap = topSpacing->barEdgeBelowRect + topSpacing->normalTopGap, room = area.y - barGap - topSpacing->normalBottomMargin;
    float plain = std::min(1.0f, room / content), wanted = content + rtlExtraPanelHeight, scale = std::min(1.0f, room / wanted);
    lastSpareHeight = std::max(0.0f, room - content * plain) / plain;
    lastTabBarFitScale = scale;
    mainHome->scale = {scale, scale, 1};
    mainHome->size.x = area.x / scale - area.x;
    mainHome->position.y = area.y / 2 - barGap - std::max(0.0f, room - wanted * scale) / 2 - scale * (height / 2 - centrePanel->topOffset);
}

/// At the left edge, or at the right one.
static void PinHorizontally(Object& piece, float edge, float padding)
{
    piece.anchor.min.x = piece.anchor.max.x = edge;
    float beyond = padding + piece.FullSize().x * std::abs(piece.pivot.x - edge);
    piece.position.x = edge ? -beyond : beyond;
}

void SettingsHomeResponsiveLayout::LayoutNormalOrLong(LayoutMode mode)
{
    FitUnderTabBar();
    auto [leftPadding, rightPadding, bodyMaxFontSize] = mode == Mode::Long ? longProfile : normalProfile;
    PinHorizontally(*leftColumn, 0, leftPadding);
    for (auto& column : {rightColumn, socialHolder}) PinHorizontally(*column, 1, rightPadding);

    Vec3 room = mainHome->FullSize();
    float left = leftPadding + leftColumnWidth + centrePanel->gapToLeftColumn,
        right = room.x - rightPadding - rightColumnWidth - centrePanel->gapToRightColumn;
    float height = centrePanel->height + rtlExtraPanelHeight, x = (left + right - room.x) / 2;
    LayoutCentrePanel({std::max(200.0f, right - left), height}, {x, room.y / 2 - centrePanel->topOffset - height / 2}, 1,
        int(bodyMaxFontSize), centrePanel->titleMaxFontSize);
    bottomRow->position = {x + centrePanel->buttonsOffsetX, authored.PlaceOf(bottomRow).y - rtlExtraPanelHeight};
}

// ---- two columns

/// A low area is laid out as if it were high, and shown smaller as one piece.
void SettingsHomeResponsiveLayout::FitToDesignHeight()
{
    Vec3 area = mainHome->Parent()->FullSize();
    float height = square->portraitDesignHeight;
    if (area.y >= height) return;
    float scale = area.y / height, widest = Screen::width < Screen::height ? square->portraitMaxAspect : square->landscapeMaxAspect;
    mainHome->size = {std::min(area.x / scale, height * widest) - area.x, height - area.y};
    mainHome->scale = {scale, scale, 1};
}

float SettingsHomeResponsiveLayout::ScaleButtonRow()
{
    authored.Scale(*bottomRow, square->buttonScale);
    for (auto& label : bottomRow->FindAll<Text>(Among::All)) label->maxSize = float(square->buttonLabelMaxFontSize);
    bottomRow->Get<LayoutGroup>()->spacing.x = square->buttonSpacing;
    return bottomRow->FullSize().y;
}

void SettingsHomeResponsiveLayout::ApplySquare()
{
    // As drawn: a card, the right column with a shop and with the friends, and what lies in the first
    constexpr float cardWidth = 272, cardHeight = 268, columnWidth = 266, shopColumnHeight = 533, merchHeight = 362, gap = 12,
        shareHeight = 159, friendsShape = 130.0f / 258;
    constexpr float cardShape = cardWidth / cardHeight;
    auto& sq = *square;
    auto& cp = *centrePanel;
    mainHome->anchor = {{0, 0}, {1, 1}}, mainHome->position = {}, mainHome->size = {}, mainHome->scale = {1, 1, 1};
    FitToDesignHeight();
    float W = mainHome->FullSize().x, H = mainHome->FullSize().y;
    float topReserve = std::max(0.0f, (topSpacing->barEdgeBelowRect + topSpacing->squareTopGap) / mainHome->scale.y - sq.titleTopOffset);
    bool hasShop = merchCard->IsActive();

    float stripHeight = H - sq.rightColumnTopOffset - sq.cardsBottomMargin;
    float stripWidth = std::clamp(stripHeight * (hasShop ? columnWidth / shopColumnHeight : friendsShape), 180.0f, sq.rightColumnMaxWidth);
    float leftWidth = W - sq.leftPadding - sq.columnGap - stripWidth - sq.rightPadding, leftX = sq.leftPadding + (leftWidth - W) / 2;

    float rowHeight = ScaleButtonRow();
    float sheet = sq.panelContentScale * (cp.titleTopInset + cp.titleHeight + cp.bodyTopGap + cp.bodyBottomGapAboveCloud
        + cp.cloudHeight - cp.cloudBottomBelowPanel);
    float others = sheet + sq.titleTopOffset + sq.minDescriptionHeight + sq.cloudGapAboveButtons + rowHeight
        + sq.buttonsGapAboveCards + sq.cardsBottomMargin;
    float width = std::min({(leftWidth - sq.cardGap) / 2, std::max(60.0f, H - others) * cardShape, sq.cardMaxWidth});
    if (topReserve > 0) width = std::max(60 * cardShape, width - topReserve * cardShape);
    float height = width / cardShape, cardY = (height - H) / 2 + sq.cardsBottomMargin;
    leftColumn->anchor.min.x = leftColumn->anchor.max.x = 0.5f, leftColumn->position.x = 0;
    for (float side : {-1.0f, 1.0f}) {
        Object& card = side < 0 ? *cardColoring : *cardWorksheets;
        authored.Scale(card, width / cardWidth);
        card.position = Vec3{leftX + side * (width + sq.cardGap) / 2 + sq.cardsOffsetX, cardY} - leftColumn->position;
    }

    float rowY = cardY + (height + rowHeight) / 2 + sq.buttonsGapAboveCards;
    bottomRow->anchor = {}, bottomRow->position = {leftX, rowY};
    float top = H / 2 - sq.titleTopOffset - topReserve;
    float panel = std::max(120.0f, top - rowY - rowHeight / 2 - sq.cloudGapAboveButtons - sq.panelContentScale * cp.cloudBottomBelowPanel);
    LayoutCentrePanel({leftWidth, panel}, {leftX, top - panel / 2}, sq.panelContentScale, sq.bodyMaxFontSize, sq.titleMaxFontSize);

    float stripX = (W - stripWidth) / 2 - sq.rightPadding, k = stripWidth / columnWidth, stripTop = H / 2 - sq.rightColumnTopOffset;
    rightColumn->anchor = socialHolder->anchor = {};
    Put(*rightColumn, {stripX, 0}, {stripWidth, H});
    for (auto& part : {charactersPanel, merchCard, sharePanelBg}) authored.Scale(*part, k);
    charactersPanel->position = {0, stripTop - charactersPanel->FullSize().y / 2};
    merchCard->position = {0, stripTop - merchHeight * k / 2};
    sharePanelBg->position = {0, stripTop - (merchHeight + gap + shareHeight / 2) * k};
    socialHolder->position = {stripX, hasShop ? sharePanelBg->position.y : stripTop - 0.7967f * charactersPanel->FullSize().y};
    socialPanelShop->scale = socialPanelNoShop->scale = Vec3{1, 1, 1} * k;
}

// ---- the sheet with the letter

void SettingsHomeResponsiveLayout::LayoutCentrePanel(Vec3 size, Vec3 centre, float k, int bodyMaxFontSize, int titleMaxFontSize)
{
    auto& cp = *centrePanel;
    bool isSquare = lastAppliedMode == Mode::Square;
    Put(*centerColumn, centre, size);
    float titleTop = size.y / 2 - cp.titleTopInset * k + (isSquare ? square->titleShiftY : 0);
    Put(*titleRect->object, {0, titleTop - cp.titleHeight * k / 2}, {std::max(60.0f, size.x - 2 * cp.titleSideInset * k), cp.titleHeight * k});
    FitTitleOnOneLine(titleMaxFontSize);
    LayOutNote(size, k);

    float pillTop = thankYouNote->position.y + (cp.pillOffset.y + cp.pillSize.y / 2) * k;
    float top = titleTop - (cp.titleHeight + cp.bodyTopGap) * k - (isSquare ? square->bodyShiftY : 0);
    float bottom = thankYouNote->position.y + (cp.cloudHeight / 2 + cp.bodyBottomGapAboveCloud) * k, lowest = pillTop + cp.bodyMinGapAbovePill * k;
    if (auto own = FindOverride()) bottom -= own->bodyExtendIntoCloud * k;
    if (speech->IsShown()) {                                // nothing grows over it
        float height = speech->FullSize().y * k;
        speech->position.y = pillTop + cp.speechGapAbovePill * k + height / 2;
        speech->scale = Vec3{1, 1, 1} * k;
        bottom = lowest = speech->position.y + height / 2;
    }
    if (signature->IsShown()) bottom += cp.signatureHeight * k, lowest += cp.signatureHeight * k;
    ApplyBody({std::max(60.0f, size.x - 2 * cp.bodySideInset * k), std::max(40.0f, top - bottom), cp.bodyExtraSidePadding * k,
              std::max(0.0f, bottom - lowest), cp.bodySizeFloorLift * k},
              top, bodyMaxFontSize);
    signature->scale = Vec3{1, 1, 1} * k;
    signature->position = {(IsRightToLeft() ? -1.0f : 1.0f) * (bodyText->object->FullSize().x - signature->FullSize().x * k) / 2,
                           bodyText->object->position.y - (bodyText->object->FullSize().y + cp.signatureHeight * k) / 2};
}

void SettingsHomeResponsiveLayout::FitTitleOnOneLine(int maxFontSize)
{
    float room = titleRect->object->FullSize().x;
    titleRect->size = float(maxFontSize);
    if (float width = titleRect->PreferredWidth(); width > room) titleRect->size = std::floor(room * float(maxFontSize) / width);
    while (titleRect->size > float(centrePanel->titleMinFontSize) && titleRect->PreferredWidth() > room) --titleRect->size;
    titleRect->size = std::max(titleRect->size, float(centrePanel->titleMinFontSize));
}

/// The thanks on their cloud, in a pill as long as they and the heart need. The heart stands where one begins to read.
void SettingsHomeResponsiveLayout::LayOutNote(Vec3 panel, float k)
{
    constexpr float besideWords = 76;
    auto& cp = *centrePanel;
    float side = IsRightToLeft() ? -1 : 1;
    Put(*thankYouNote, {0, (cp.cloudHeight / 2 - cp.cloudBottomBelowPanel) * k - panel.y / 2},
        {std::max(100.0f, panel.x - cp.cloudWidthInset * k), cp.cloudHeight * k});
    noteTextRect->size = noteTextRect->maxSize = float(Round(float(cp.noteTextMaxFontSize) * k));
    Vec3 pill{std::min(cp.pillSize.x, noteTextRect->PreferredWidth() / k + besideWords), cp.pillSize.y};
    Put(*notePill, cp.pillOffset * k, pill * k);
    notePill->Get<Image>()->pieceScale = k;
    Put(*noteHeart, (cp.pillOffset + Vec3{side * (cp.heartOffset.x - pill.x / 2), cp.heartOffset.y}) * k, Vec3{cp.heartSize, cp.heartSize} * k);
    Put(*noteTextRect->object, (cp.pillOffset + Vec3{side * cp.noteTextOffset.x, cp.noteTextOffset.y}) * k, cp.noteTextSize * k);
}

/// A language's own wishes come before what the screen would have.
void SettingsHomeResponsiveLayout::ApplyBody(LetterFit::Sheet sheet, float top, int maxSize)
{
    auto words = LocaleManager::Instance->GetTextFromID("txtLetter");
    LetterFit::Type type{centrePanel->bodyMinFontSize, maxSize, centrePanel->bodyLineSpacing};
    if (auto own = FindOverride()) {
        words = own->PrepareLines(words);
        Vec3 wish = lastAppliedMode == Mode::Long ? own->wide : lastAppliedMode == Mode::Square ? own->square : own->normal;
        if (IsNormalModeTablet() && own->tablet.x > 0) wish.x = own->tablet.x;
        if (IsNormalModeTablet() && own->tablet.y > 0) wish.y = own->tablet.y, wish.z = own->tablet.z;
        if (wish.x > 0) type.spacing = wish.x;
        type.fixed = int(wish.y), type.exact = wish.z > 0;
        if (own->minFontSizeOverride > 0) type.smallest = own->minFontSizeOverride;
        if (own->maxFontSizeOverride > 0) type.largest = own->maxFontSizeOverride;
        type.largest = std::max(type.largest, type.smallest);
    }

    if (auto last = words.rfind(' '); last != words.npos) words.replace(last, 1, "\u00a0");        // no word stands alone on the last line
    bodyText->language = LocaleManager::Code();
    bodyText->align = IsRightToLeft() ? TextAlign::UpperRight : TextAlign::UpperLeft;
    LetterFit fit(words, *bodyText, *letter);
    auto set = IsRightToLeft() ? fit.FitFromRight(sheet, type, lastTabBarFitScale) : fit.Fit(sheet, type);
    lastRtlOverflow = set.overflow;
    bodyText->text = fit.At(set.size);
    bodyText->size = float(set.size), bodyText->lineSpacing = set.spacing;
    Put(*bodyText->object, {0, top - set.height / 2}, {set.width, set.height});
}

Ref<LanguageOverride> SettingsHomeResponsiveLayout::FindOverride() const
{
    for (auto& own : object->FindAll<LanguageOverride>())
        if (Capitals(own->languageCode) == Capitals(LocaleManager::Code())) return own;
    return {};
}

// ---- what is shared, in the panel with the friends

/// Where the friends show it stands on their picture, else as drawn.
void SettingsHomeResponsiveLayout::ApplyCharacterShare()
{
    for (auto& panel : {socialPanelShop, socialPanelNoShop}) {
        authored.Scale(*panel, 1);
        bool follows = std::ranges::any_of(panel->Find("Row2")->Children(), [](auto& sign) { return sign->IsShown(); });
        panel->Find("More")->Show(follows);
        if (characterShare->enabled && charactersPanel->IsActive()) LayOutShareOnCharacters(*panel, follows);
        else if (!follows) panel->Find("txt_Title")->position.y = panel->Find("Row1")->position.y = 0;
    }
}

/// Above the signs that lead to us, the one that tells a friend stands beside its words; alone it is large and stands below them.
void SettingsHomeResponsiveLayout::LayOutShareOnCharacters(Object& panel, bool follows)
{
    constexpr float CharactersAuthoredH = 516;
    auto& cs = *characterShare;
    auto area = charactersPanel->Area();
    Vec3 middle = panel.ToWorld().Inverse() * (charactersPanel->ToWorld() * area.Middle());
    float k = area.height / CharactersAuthoredH / panel.scale.y, beside = follows ? cs.buttonSize + cs.buttonSpacing : 0;
    auto title = panel.Get<Text>("txt_Title");
    Put(*title->object, middle + Vec3{beside / 2, cs.titleTopY - cs.titleSize.y / 2} * k, (cs.titleSize - Vec3{beside}) * k);
    title->minSize = float(std::max(6, Round(float(cs.titleMinFontSize) * k)));
    title->maxSize = std::max(title->minSize + 1, float(Round(float(cs.titleMaxFontSize) * k)));

    auto& share = *panel.Find("Row1");
    float size = cs.buttonSize * (follows ? 1 : 1.5f);
    SetFullSize(*share.Find("Share"), Vec3{size, size} * k);
    share.position = middle + (follows ? Vec3{(beside - cs.titleSize.x) / 2, cs.row1CentreY} : Vec3{0, cs.row2CentreY + cs.buttonSize / 2}) * k;
    for (auto part : {"More", "Row2"}) panel.Find(part)->position = middle + Vec3{0, (cs.row2CentreY + (*part == 'M' ? 38 : 0)) * k};
    panel.Find("More")->scale = panel.Find("Row2")->scale = Vec3{1, 1, 1} * k;
}
