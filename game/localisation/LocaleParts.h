#pragma once
#include "game/localisation/LocaleManager.h"

// Small parts of screens that follow the language.

/// Raised when the child's games change between the language's own digits and the usual ones.
struct GameplayLanguageContoller { static inline Event<> gameplayLocalization; };

/// Shows one of the children "NumberImage_EN", "NumberImage_HI" ...: the one of the digits that games show.
class ImageLocalization : public Component {
    void WhenEnabled() override;
    void airplaneImageLocalize();
};

/// Is only seen in English.
class EnglishOnlyText : public Component {
    void WhenEnabled() override;
};

/// A number label. It follows the digits that games show, or always those of the language; or it is written as a word.
/// In the language's own it is bold.
class EnglishToCurrentLocaleTextConvert : public Component {
public:
    bool followLanguageOnly = false;

private:
    void Bind(Binder& b) override;
    void AtCreation() override { largest = object->Get<Text>()->maxSize; }
    void WhenEnabled() override;
    void mainscreennumberchange();

    int EnglishNumber = 0;
    bool showNumberText = false, isUppercase = false;
    bool isForcedGameLocalisaed = false;                    // the language's own, whatever games show, and as bold as designed
    float requiredFontSize = 0;                             // the largest in Tamil, whose words are long; 0: as designed
    float largest = 0;
};

/// Two groups of pictures: for the usual digits, and for the language's own.
class SetLogoBasedOnLanguage : public Component {
    void Bind(Binder& b) override;
    void AtCreation() override;

    std::vector<Ref<Object>> logos, nonEnglishLogos;
    Ref<Object> englishText, nonEnglishText;
};

/// English texts of several lines stand further apart than others: 1.3, or as its template says.
class LineSpacing : public Component {
    void Bind(Binder& b) override { b("customLineSpacing", customLineSpacing)("LineSpacingValue", LineSpacingValue); }
    void WhenEnabled() override;

    bool customLineSpacing = false;
    float LineSpacingValue = 1;
};

/// Gives its rectangle another height in some languages: "HI 60; DE 80".
class langaugesWiseHeightChange : public Component {
    void Bind(Binder& b) override { b("heights", heights); }
    void AtFirstFrame() override;

    std::map<std::string, float> heights;
};
