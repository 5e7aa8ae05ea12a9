#pragma once
#include "game/localisation/LocaleManager.h"

// Small parts of screens that follow the language.

/// Raised when the child's games change between the language's own digits and the usual ones.
struct GameplayLanguageContoller { static inline Event<> gameplayLocalization; };

/// A number label. It follows the digits that games show, or always those of the language; or it is written as a word.
/// In the language's own it is bold.
class EnglishToCurrentLocaleTextConvert : public Component {
public:
    bool followLanguageOnly = false;

private:
    void Bind(Binder& b) override;
    void AtCreation() override { largest = object->Get<Text>()->maxSize; }
    void WhenEnabled() override;
    void ChangeDigits();

    int EnglishNumber = 0;
    bool showNumberText = false, isUppercase = false;
    bool isForcedGameLocalisaed = false;                    // the language's own, whatever games show, and as bold as designed
    float requiredFontSize = 0;                             // the largest in Tamil, whose words are long; 0: as designed
    float largest = 0;
};

/// English texts of several lines stand further apart than others: 1.3, or as its template says.
class LineSpacing : public Component {
    void Bind(Binder& b) override { b("customLineSpacing", customLineSpacing)("LineSpacingValue", LineSpacingValue); }
    void WhenEnabled() override;

    bool customLineSpacing = false;
    float LineSpacingValue = 1;
};

/// Gives a text its own sizes in some languages: "TA 10 30; JA 20 40", the smallest and the largest.
class LocaleWiseFontSizeUpdate : public Component {
    void Bind(Binder& b) override { b("FontSizeSettings", FontSizeSettings); }
    void WhenEnabled() override;
    void OnLocaleChanged(const Locale& locale);

    std::map<std::string, Range> FontSizeSettings;
};
