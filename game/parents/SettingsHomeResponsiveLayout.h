#pragma once
#include "game/parents/AuthoredLayout.h"
#include "game/parents/HomeRecords.h"
#include "game/parents/LetterFit.h"

/// Fits the parents' Home tab to each screen and language: three columns, or two where the screen is nearly square. It is laid
/// out anew only when something that it depends on has changed.
class SettingsHomeResponsiveLayout : public Component {
public:
    enum class LayoutMode { Normal, Long, Square };
    LayoutMode CurrentMode() const;

private:
    struct View {
        Vec3 area, social;
        LayoutMode mode = LayoutMode::Normal;
        bool charactersShow = false;
        std::string language, title, thanks;
        bool operator==(const View&) const = default;
    };

    void Bind(Binder& b) override;
    void AtCreation() override;
    void WhenEnabled() override { known.reset(); }
    void BeforeDrawing() override;
    View Look() const;
    bool IsNormalModeTablet() const;
    void Apply();

    void LayoutNormalOrLong(LayoutMode mode);
    void FitUnderTabBar();
    void ApplySquare();
    void FitToDesignHeight();
    float ScaleButtonRow();

    void LayoutCentrePanel(Vec3 size, Vec3 centre, float k, int bodyMaxFontSize, int titleMaxFontSize);
    void FitTitleOnOneLine(int maxFontSize);
    void LayOutNote(Vec3 panel, float k);
    void ApplyBody(LetterFit::Sheet sheet, float top, int maxSize);
    Ref<LanguageOverride> FindOverride() const;

    void ApplyCharacterShare();
    void LayOutShareOnCharacters(Object& panel, bool follows);

    Ref<Object> mainHome, leftColumn, rightColumn, centerColumn, socialHolder, bottomRow;
    Ref<Object> thankYouNote, notePill, noteHeart, signature, speech;
    Ref<Text> titleRect, bodyText, noteTextRect;
    Ref<Object> cardColoring, cardWorksheets, charactersPanel, merchCard, sharePanelBg, socialPanelShop, socialPanelNoShop;

    float designWidth = 1136, longProfileWidthTolerance = 10;
    float tabletMaxAspect = 1.7f;                           // a narrower screen is a tablet's
    float leftColumnWidth = 272, rightColumnWidth = 266;
    Vec3 normalProfile{8, 13, 26}, longProfile{48, 48, 30};          // gaps at the left and right edge, and the largest letters
    Ref<TopSpacing> topSpacing;
    Ref<CentrePanelLayout> centrePanel;
    Ref<SquareLayout> square;
    Ref<CharacterShareLayout> characterShare;
    Ref<LetterRules> letter;

    AuthoredLayout authored;
    std::optional<View> known;                              // as it is laid out now
    LayoutMode lastAppliedMode = LayoutMode::Normal;
    float lastTabBarFitScale = 1, lastSpareHeight = 0, lastRtlOverflow = 0;
    float rtlExtraPanelHeight = 0;                          // that a letter read from the right has been granted
};
