#include "game/localisation/ArabicLanguageController.h"
#include "game/frame/ConstantData.h"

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

// ---- texts with tags

static constexpr std::pair<std::string_view, std::string_view> tags[] = {{"<b>", "</b>"}, {"<i>", "</i>"}, {"<size=", "</size>"}, {"<color=", "</color>"}};

static std::string TurnPlain(std::string_view text, Digits digits) { return ToUtf8(TurnRound(JoinLetters(ToUtf32(text), digits))); }

/// The last part comes first.
std::string CorrectString(const std::string& text, Digits digits)
{
    std::string turned;
    for (size_t at = 0; at < text.size();) {
        auto rest = std::string_view(text).substr(at);
        auto tag = std::find_if(std::begin(tags), std::end(tags), [&](auto& t) { return rest.starts_with(t.first); });
        if (tag == std::end(tags)) {
            size_t end = std::min(rest.find('<', 1), rest.size());
            turned = TurnPlain(rest.substr(0, end), digits) + turned;
            at += end;
            continue;
        }
        size_t inner = std::min(rest.find('>'), rest.size() - 1) + 1, end = std::min(rest.find(tag->second, inner), rest.size());
        turned = std::string(rest.substr(0, inner)) + CorrectString(std::string(rest.substr(inner, end - inner)), digits) + std::string(tag->second) + turned;
        at += std::min(end + tag->second.size(), rest.size());
    }
    return turned;
}
