#pragma once
#include "game/localisation/LocaleManager.h"
#include "kit/text/rtl.h"

/// Knows whether the language is read from right to left, and writes numbers in each language's digits.
class ArabicLanguageController : public Known<ArabicLanguageController> {
public:
    static inline Event<> LanguageChange;                   // the direction is another one now

    bool IsArabicLanguage = false;

    /// Games write their numbers in the language's digits only while that is switched on; `isConvert` does it always.
    /// Right-to-left languages do so for all numbers that no game writes.
    static std::string NumberConvertToArabic(const std::string& number, const std::string& locale, bool IsGameplay = true, bool isConvert = false);
    /// Digit by digit, whatever is switched on.
    static std::string OwnDigits(const std::string& number, const std::string& locale);
    /// The number behind any language's digits, or the text as it is.
    static std::string ConvertToEnglishNumber(const std::string& text, const std::string& locale);

    static bool IsFromRight(const std::string& locale) { return DigitsOf(locale) != Digits::Latin; }
    /// Hebrew texts are, too; its screens aren't mirrored.
    static bool IsReadFromRight(const std::string& locale) { return IsFromRight(locale) || locale == "IW"; }
    static Digits DigitsOf(const std::string& locale);

private:
    void WhenEnabled() override;
};

/// A text that may hold tags, joined and turned round, with the digits asked for. What stands between tags is turned by
/// itself. Throws std::invalid_argument when a tag is never closed.
std::string CorrectString(const std::string& text, Digits digits);
/// The same for the languages that need it; others stay as they are written.
std::string AsDrawn(const std::string& text, const std::string& locale);
