#include "game/localisation/LocaleText_uGUI.h"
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
    auto words = LocaleManager::Instance->GetTextFromID(id);
    if (auto follower = text.object->Get<LocaleText_uGUI>(); follower && !words.empty()) follower->txtID = id;
    if (!words.empty()) WriteWords(text, words == "@" ? "" : words);
    TextFit::Fit(text, id);
}
