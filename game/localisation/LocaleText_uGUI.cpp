#include "game/localisation/LocaleText_uGUI.h"
#include "game/localisation/LocaleManager.h"
#include "game/localisation/TextFit.h"
#include "game/localisation/Words.h"

REGISTER(LocaleText_uGUI)

void LocaleText_uGUI::WhenEnabled()
{
    Listen(LocaleManager::OnLocaleChangedEvent, [this](Locale) { OnLocaleChanged(); });
    if (LocaleManager::Instance) OnLocaleChanged();
}

/// "@" stands for a language that says nothing here.
void LocaleText_uGUI::OnLocaleChanged()
{
    auto& text = *object->Get<Text>();
    if (auto words = LocaleManager::Instance->GetTextFromID(txtID); !words.empty()) WriteWords(text, words == "@" ? "" : words);
    TextFit::Fit(text, txtID);
}
