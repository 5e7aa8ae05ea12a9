#include "game/localisation/ArabicLanguageController.h"
#include "game/localisation/ConstantData.h"

REGISTER(ArabicLanguageController)

Digits ArabicLanguageController::DigitsOf(const std::string& locale)
{
    return locale == "AR" ? Digits::Arabic : locale == "FA" ? Digits::Persian : locale == "UR" ? Digits::Urdu : Digits::Latin;
}

/// It hears of a new language before the texts do: it stands before them in the scene.
void ArabicLanguageController::WhenEnabled()
{
    auto follow = [this](const Locale& locale) {
        bool fromRight = IsFromRight(locale.languageLocale);
        if (std::exchange(IsArabicLanguage, fromRight) != fromRight) LanguageChange.Raise();
    };
    Listen(LocaleManager::OnLocaleChangedEvent, [follow](Locale locale) { follow(locale); });
    if (LocaleManager::Instance) follow(LocaleManager::Instance->currentLocale);
}

// ---- numbers

std::string ArabicLanguageController::NumberConvertToArabic(const std::string& number, const std::string& locale, bool IsGameplay, bool isConvert)
{
    bool wanted = IsFromRight(locale) ? !IsGameplay || ConstantData::isGameplayLocalized() : isConvert || ConstantData::isGameplayLocalized();
    return wanted ? OwnDigits(number, locale) : number;
}

std::string ArabicLanguageController::OwnDigits(const std::string& number, const std::string& locale)
{
    if (auto digits = DigitsOf(locale); digits != Digits::Latin) return ToUtf8(JoinLetters(ToUtf32(number), digits));
    std::string own;
    for (char digit : number) own += LocaleManager::Instance->GetTextFromIDByLocaleCode(std::string("txt_") + digit, locale);
    return own.empty() ? number : own;
}

std::string ArabicLanguageController::ConvertToEnglishNumber(const std::string& text, const std::string& locale)
{
    std::string english;
    for (size_t at = 0; at < text.size();) {
        char found = 0;
        for (char digit = '0'; digit <= '9' && !found; ++digit) {
            auto own = OwnDigits(std::string(1, digit), locale);
            if (text.compare(at, own.size(), own) == 0) found = digit, at += own.size();
        }
        if (found) english += found;
        else english += text[at++];
    }
    return english;
}

// ---- texts

static std::string TurnPlain(const std::string& text, Digits digits) { return ToUtf8(TurnRound(JoinLetters(ToUtf32(text), digits))); }

/// Of each line the last part comes first.
std::string CorrectString(const std::string& text, Digits digits)
{
    static constexpr std::pair<const char*, const char*> tags[] = {{"<B>", "</B>"}, {"<I>", "</I>"}, {"<SIZE=", "</SIZE>"}, {"<COLOR=", "</COLOR>"}};
    auto capitals = Capitals(text);
    std::string lines, turned;
    for (size_t at = 0, end; at < text.size(); at = end) {
        if (text[at] == '\n') {
            lines += std::exchange(turned, {}) + '\n';
            end = at + 1;
            continue;
        }
        auto tag = std::find_if(std::begin(tags), std::end(tags), [&](auto& tag) { return capitals.find(tag.first, at) == at; });
        if (tag == std::end(tags)) {
            end = text[at] == '<' ? at + 1 : std::min(text.find_first_of("<\n", at), text.size());
            turned = TurnPlain(text.substr(at, end - at), digits) + turned;
            continue;
        }
        size_t inner = std::min(text.find('>', at), text.size() - 1) + 1, close = capitals.find(tag->second, inner);
        if (close == text.npos) throw std::invalid_argument("End tag not found! this maybe a user typo or line wrapping that is breaking the tags.");
        end = close + std::string_view(tag->second).size();
        turned = text.substr(at, inner - at) + CorrectString(text.substr(inner, close - inner), digits) + text.substr(close, end - close) + turned;
    }
    return lines + turned;
}

/// Digits stay as they are: whoever writes knows whether the family wants others.
std::string AsDrawn(const std::string& text, const std::string& locale)
{
    return ArabicLanguageController::IsReadFromRight(locale) ? CorrectString(text, Digits::Latin) : text;
}
