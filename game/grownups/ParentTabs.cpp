#include "game/grownups/ParentTabs.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/grownups/ShopShelf.h"
#include "game/keys/ExplicitKeyboardNavigation.h"
#include "kit/files/pack.h"

REGISTER(ParentTabs)
REGISTER(PillTabs)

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

// ---- pills

void PillTabs::AtCreation()
{
    auto isEmpty = [](Ref<Object> list) { auto shelf = list->Get<ShopShelf>(); return shelf && shelf->IsEmpty(); };
    bool isAlone = std::all_of(lists.begin() + 1, lists.end(), isEmpty);
    for (size_t i = 0; i < lists.size(); ++i) buttons[i]->Show(!isAlone && !isEmpty(lists[i]));
    if (isAlone) return;
    auto& first = *lists.front();
    first.scale = Vec3{1, 1, 1} * firstShrinksTo;
    first.position.y -= first.FullSize().y * (1 - firstShrinksTo) / 2;
}

void PillTabs::Open(size_t list)
{
    for (size_t i = 0; i < lists.size(); ++i) {
        lists[i]->Show(i == list);
        buttons[i]->Find("Enable")->Show(i == list);
        buttons[i]->Find("Disable")->Show(i != list);
    }
}

void PillTabs::onTopPanelButtonClick(Ref<Object> button)
{
    auto& gate = *gameInputController::Instance;
    if (!gate.canInput) return;
    gate.DisableInputForDelay(0.5f);
    gamePlaySound::Click();
    Open(size_t(std::ranges::find(buttons, button) - buttons.begin()));
}
