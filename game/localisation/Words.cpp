#include "game/localisation/Words.h"
#include "game/localisation/ArabicLanguageController.h"
#include "game/localisation/ConstantData.h"

void WriteNumber(Text& text, int number) { WriteNumber(text, number, ConstantData::isGameplayLocalized()); }

void WriteNumber(Text& text, int number, bool inOwnDigits)
{
    text.language = inOwnDigits ? LocaleManager::Code() : "";
    text.text = std::to_string(number);
    if (inOwnDigits) text.text = ArabicLanguageController::OwnDigits(text.text, LocaleManager::Code());
}

void WriteWords(Text& text, const std::string& words, const std::string& name) { WriteWordsIn(LocaleManager::Code(), text, words, name); }

/// Joined letters are turned round like the words about them; "Child 20" stays.
static std::string NameAsDrawn(const std::string& name)
{
    auto letters = ToUtf32(name), joined = JoinLetters(letters, Digits::Latin);
    return joined == letters ? name : ToUtf8(TurnRound(joined));
}

void WriteWordsIn(const std::string& language, Text& text, std::string words, const std::string& name)
{
    static const std::string gap = "\ufeff";        // turns round like the letters beside it
    if (auto place = words.find("###"); place != words.npos) words.replace(place, 3, gap);
    words = AsDrawn(words, language);
    if (auto place = words.find(gap); place != words.npos) words.replace(place, gap.size(), ArabicLanguageController::IsFromRight(language) ? NameAsDrawn(name) : name);
    text.language = language;
    text.text = words;
}

std::string WithDigitsOf(const std::string& language, const std::string& words)
{
    std::string changed;
    for (char c : words) changed += c >= '0' && c <= '9' ? ArabicLanguageController::OwnDigits(std::string(1, c), language) : std::string(1, c);
    return changed;
}

std::string WithGameDigits(const std::string& words)
{
    return ConstantData::isGameplayLocalized() ? WithDigitsOf(LocaleManager::Code(), words) : words;
}
