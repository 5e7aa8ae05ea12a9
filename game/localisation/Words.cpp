#include "game/localisation/Words.h"
#include "game/frame/ConstantData.h"
#include "game/localisation/ArabicLanguageController.h"

void WriteNumber(Text& text, int number)
{
    if (ConstantData::isGameplayLocalized()) WriteOwnDigits(text, number);
    else text.text = std::to_string(number);
}

void WriteOwnDigits(Text& text, int number)
{
    auto& code = LocaleManager::Instance->currentLocale.languageLocale;
    text.language = code;
    text.text = ArabicLanguageController::OwnDigits(std::to_string(number), code);
}

void WriteWords(Text& text, const std::string& words, const std::string& name)
{
    WriteWordsIn(LocaleManager::Instance->currentLocale.languageLocale, text, words, name);
}

void WriteWordsIn(const std::string& language, Text& text, std::string words, const std::string& name)
{
    text.language = language;
    auto digits = ArabicLanguageController::DigitsOf(language);
    static const std::string gap = "\ufeff";        // turns round like the letters beside it
    if (auto place = words.find("###"); place != words.npos) words.replace(place, 3, gap);
    if (digits != Digits::Latin) words = CorrectString(words, digits);
    if (auto place = words.find(gap); place != words.npos) words.replace(place, gap.size(), name);
    text.text = words;
}
