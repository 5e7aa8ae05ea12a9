#include "game/localisation/LocaleText_uGUI.h"
#include "game/localisation/ArabicLanguageController.h"
#include "game/localisation/LocaleManager.h"
#include "game/localisation/TextFit.h"
#include "game/localisation/Words.h"

REGISTER(LocaleText_uGUI)

void LocaleText_uGUI::WhenEnabled()
{
    auto follow = [this] { setTextWithID(*object->Get<Text>(), txtID); };
    Listen(LocaleManager::OnLocaleChangedEvent, [follow](Locale) { follow(); });
    if (LocaleManager::Instance) follow();
}

void setTextWithID(Text& text, const std::string& id)
{
    auto follower = text.object->Get<LocaleText_uGUI>();
    auto language = follower && !follower->language.empty() ? follower->language : LocaleManager::Code();
    auto words = LocaleManager::Instance->GetTextFromIDByLocaleCode(id, language);
    if (follower && !words.empty()) follower->txtID = id;
    if (follower && follower->isAboutUs && ArabicLanguageController::DigitsOf(language) != Digits::Latin) words = WithDigitsOf(language, words);
    if (!words.empty()) WriteWordsIn(language, text, words == "@" ? "" : words);
    TextFit::Fit(text, id);
}

void SpeakIn(const std::string& language, Object& screen)
{
    for (auto& words : screen.FindAll<LocaleText_uGUI>(Among::All)) {
        words->language = language;
        setTextWithID(*words->object->Get<Text>(), words->txtID);
    }
}
