#include "game/seasons/EventThemeController.h"

REGISTER(ThemeSlot)
REGISTER(EventThemeController)

void EventThemeController::ApplyActiveTheme()
{
    auto slots = object->FindAll<ThemeSlot>(Among::All);
    auto chosen = std::ranges::find_if(slots, [](auto& slot) { return slot->IsEnabled() && slot->theme != Themes::Regular; });
    for (auto& slot : slots)
        for (auto& thing : slot->themeObjects) thing->Hide();

    ConstantData::ActiveEventTheme = chosen == slots.end() ? Themes::Regular : (*chosen)->theme;
    if (chosen == slots.end()) return;
    ConstantData::ActiveTheme = (*chosen)->theme;
    for (auto& thing : (*chosen)->themeObjects) thing->Show();
    for (auto& thing : (*chosen)->regularObjectsToHide) thing->Hide();
}
