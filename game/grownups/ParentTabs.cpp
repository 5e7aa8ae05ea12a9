#include "game/grownups/ParentTabs.h"
#include "game/frame/gamePlaySound.h"
#include "game/keys/ExplicitKeyboardNavigation.h"
#include "kit/files/pack.h"

REGISTER(ParentTabs)

Ref<Object> ParentTabs::First() const
{
    return *std::ranges::find_if(tabs, [](auto& tab) { return tab->IsShown(); });
}

void ParentTabs::AtFirstFrame()
{
    if (!current) Open(*First());
}

void ParentTabs::HeaderButtonClick(Ref<Object> tab)
{
    if (!AllowInput) return;
    gamePlaySound::Click();
    if (tab == current) return;
    AllowInput = false;
    CallAfter(0.15f, [this, tab] { AllowInput = true, Open(*tab); });
}

void ParentTabs::Open(Object& chosen)
{
    current = chosen;
    for (size_t i = 0; i < tabs.size(); ++i) {
        bool isOpen = tabs[i] == current;
        tabs[i]->Get<Image>()->sprite = Assets::FindSprite(isOpen ? "parents/tab_on" : "parents/tab");
        for (auto part : {"Words", "Sign"}) tabs[i]->Find(part)->Show(!isOpen), tabs[i]->Find(part + std::string("On"))->Show(isOpen);
        contents[i]->Show(isOpen);
    }
    auto& keys = ExplicitKeyboardNavigation::Of(*object);
    keys.Firstselectable = keys.LastSelected = chosen.Get<Selectable>();
    Opened.Raise();
}
