#include "game/localisation/LocaleText_uGUI.h"
#include "game/localisation/LocaleManager.h"
#include "game/localisation/Words.h"

REGISTER(LocaleText_uGUI)

void LocaleText_uGUI::WhenEnabled()
{
    Listen(LocaleManager::OnLocaleChangedEvent, [this](Locale) { OnLocaleChanged(); });
    if (LocaleManager::Instance) OnLocaleChanged();
}

void LocaleText_uGUI::OnLocaleChanged()
{
    if (auto words = LocaleManager::Instance->GetTextFromID(txtID); !words.empty()) WriteWords(*object->Get<Text>(), words);
}
