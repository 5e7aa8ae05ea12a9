#include "game/localisation/Words.h"
#include "game/frame/ConstantData.h"
#include "game/localisation/LocaleManager.h"
#include "kit/text/rtl.h"

void WriteNumber(Text& text, int number)
{
    if (ConstantData::isGameplayLocalized()) WriteOwnDigits(text, number);
    else text.text = std::to_string(number);
}

void WriteOwnDigits(Text& text, int number)
{
    auto& locale = *LocaleManager::Instance;
    text.language = locale.currentLocale.languageLocale;
    text.text.clear();
    for (char digit : std::to_string(number)) text.text += locale.GetTextFromID(std::string("txt_") + digit);
}

void WriteWords(Text& text, std::string words, const std::string& name)
{
    auto& code = LocaleManager::Instance->currentLocale.languageLocale;
    text.language = code;
    auto digits = code == "AR" ? Digits::Arabic : code == "FA" ? Digits::Persian : code == "UR" ? Digits::Urdu : Digits::Latin;
    static const std::string gap = "\ufeff";        // turns round like the letters beside it
    if (auto place = words.find("###"); place != words.npos) words.replace(place, 3, gap);
    if (digits != Digits::Latin) words = ToUtf8(TurnRound(JoinLetters(ToUtf32(words), digits)));
    if (auto place = words.find(gap); place != words.npos) words.replace(place, gap.size(), name);
    text.text = words;
}
