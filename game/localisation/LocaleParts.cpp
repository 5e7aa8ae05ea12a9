#include "game/localisation/LocaleParts.h"
#include "game/localisation/ConstantData.h"
#include "game/localisation/LocaleText_uGUI.h"
#include "game/localisation/Words.h"
#include "kit/text/rtl.h"

REGISTER(ImageLocalization)
REGISTER(EnglishOnlyText)
REGISTER(EnglishToCurrentLocaleTextConvert)
REGISTER(SetLogoBasedOnLanguage)
REGISTER(langaugesWiseHeightChange)
REGISTER(LineSpacing)

void ImageLocalization::WhenEnabled()
{
    Listen(LocaleManager::OnLocaleChangedEvent, [this](Locale) { CallAfter(0, [this] { airplaneImageLocalize(); }); });
    Listen(GameplayLanguageContoller::gameplayLocalization, [this] { airplaneImageLocalize(); });
    airplaneImageLocalize();
}

void ImageLocalization::airplaneImageLocalize()
{
    auto shown = "NumberImage_" + (ConstantData::isGameplayLocalized() ? LocaleManager::Code() : "EN");
    for (auto& child : object->Children())
        if (child->name.starts_with("NumberImage_")) child->Show(child->name == shown);
}

void EnglishOnlyText::WhenEnabled()
{
    auto refresh = [this] { object->Get<Text>()->Enable(LocaleManager::Code() == "EN"); };
    Listen(LocaleManager::OnLocaleChangedEvent, [refresh](Locale) { refresh(); });
    refresh();
}

void EnglishToCurrentLocaleTextConvert::Bind(Binder& b)
{
    b("EnglishNumber", EnglishNumber)("showNumberText", showNumberText)("isUppercase", isUppercase)("followLanguageOnly", followLanguageOnly)
     ("isForcedGameLocalisaed", isForcedGameLocalisaed)("requiredFontSize", requiredFontSize);
}

void EnglishToCurrentLocaleTextConvert::WhenEnabled()
{
    Listen(LocaleManager::OnLocaleChangedEvent, [this](Locale) { CallAfter(0.1f, [this] { mainscreennumberchange(); }); });
    Listen(GameplayLanguageContoller::gameplayLocalization, [this] { mainscreennumberchange(); });
    mainscreennumberchange();
}

void EnglishToCurrentLocaleTextConvert::mainscreennumberchange()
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

void SetLogoBasedOnLanguage::Bind(Binder& b)
{
    b("logos", logos)("nonEnglishLogos", nonEnglishLogos)("englishText", englishText)("nonEnglishText", nonEnglishText);
}

void SetLogoBasedOnLanguage::AtCreation()
{
    bool own = ConstantData::isGameplayLocalized(), english = LocaleManager::Code() == "EN";
    for (auto& logo : logos) logo->Show(!own);
    for (auto& logo : nonEnglishLogos) logo->Show(own);
    if (englishText) englishText->Show(english);
    if (nonEnglishText) nonEnglishText->Show(!english);
}

void LineSpacing::WhenEnabled()
{
    auto follow = [this] { object->Get<Text>()->lineSpacing = LocaleManager::Code() != "EN" ? 1 : customLineSpacing ? LineSpacingValue : 1.3f; };
    Listen(LocaleManager::OnLocaleChangedEvent, [follow](Locale) { follow(); });
    follow();
}

void langaugesWiseHeightChange::AtFirstFrame()
{
    auto own = heights.find(LocaleManager::Code());
    if (own != heights.end() && own->second >= 1) object->size.y = own->second;
}
