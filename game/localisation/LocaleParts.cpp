#include "game/localisation/LocaleParts.h"
#include "game/localisation/ConstantData.h"
#include "game/localisation/LocaleText_uGUI.h"
#include "game/localisation/Words.h"
#include "kit/text/rtl.h"

REGISTER(EnglishToCurrentLocaleTextConvert)
REGISTER(LineSpacing)
REGISTER(LocaleWiseFontSizeUpdate)

void EnglishToCurrentLocaleTextConvert::Bind(Binder& b)
{
    b("EnglishNumber", EnglishNumber)("showNumberText", showNumberText)("isUppercase", isUppercase)("followLanguageOnly", followLanguageOnly)
     ("isForcedGameLocalisaed", isForcedGameLocalisaed)("requiredFontSize", requiredFontSize);
}

void EnglishToCurrentLocaleTextConvert::WhenEnabled()
{
    Listen(LocaleManager::OnLocaleChangedEvent, [this](Locale) { CallAfter(0.1f, [this] { ChangeDigits(); }); });
    Listen(GameplayLanguageContoller::gameplayLocalization, [this] { ChangeDigits(); });
    ChangeDigits();
}

void EnglishToCurrentLocaleTextConvert::ChangeDigits()
{
    auto text = object->Get<Text>();
    bool own = isForcedGameLocalisaed || (followLanguageOnly ? ConstantData::IsLocalizedNumberLanguage() : ConstantData::isGameplayLocalized());
    if (!own) return WriteNumber(*text, EnglishNumber, false);
    if (showNumberText) {
        static constexpr const char* ids[] = {"Zero", "One", "Two", "Three", "Four", "Five", "Six", "Seven", "Eight", "Nine", "Ten"};
        if (EnglishNumber >= 0 && EnglishNumber <= 10) setTextWithID(*text, ids[EnglishNumber]);
    } else WriteNumber(*text, EnglishNumber, true);
    if (isUppercase) text->text = UpperCase(text->text, text->language);
    if (!isForcedGameLocalisaed) text->bold = true;
    text->maxSize = requiredFontSize > 0 && LocaleManager::Code() == "TA" ? requiredFontSize : largest;
}

void LineSpacing::WhenEnabled()
{
    auto follow = [this] { object->Get<Text>()->lineSpacing = LocaleManager::Code() != "EN" ? 1 : customLineSpacing ? LineSpacingValue : 1.3f; };
    Listen(LocaleManager::OnLocaleChangedEvent, [follow](Locale) { follow(); });
    follow();
}

void LocaleWiseFontSizeUpdate::WhenEnabled()
{
    Listen(LocaleManager::OnLocaleChangedEvent, [this](Locale locale) { OnLocaleChanged(locale); });
    OnLocaleChanged(LocaleManager::Instance->currentLocale);
}

void LocaleWiseFontSizeUpdate::OnLocaleChanged(const Locale& locale)
{
    auto text = object->Get<Text>();
    auto own = FontSizeSettings.find(Capitals(locale.languageLocale));
    if (own != FontSizeSettings.end()) {
        text->minSize = own->second.from;
        text->size = text->maxSize = own->second.to;
        return;
    }
    bool hasManyStrokes = Capitals(locale.languageLocale).starts_with("ZH") || locale.languageLocale == "JA";
    text->size = text->maxSize;
    text->minSize = hasManyStrokes ? std::min(text->maxSize, 30.0f) : 2;
}
