#pragma once
#include "game/localisation/ConstantData.h"

/// A season in the scene's list. Where it is switched on, and no other before it, the home and some games wear its dress.
class ThemeSlot : public Component {
public:
    Themes theme = Themes::Regular;
    std::vector<Ref<Object>> themeObjects, regularObjectsToHide;

private:
    void Bind(Binder& b) override { b("theme", theme)("themeObjects", themeObjects)("regularObjectsToHide", regularObjectsToHide); }
};

/// Chooses the season when the home is made. No date changes it. The rooms, the garden and the balloons go by it, too.
class EventThemeController : public Component {
public:
    static bool IsThemeActive(Themes theme) { return theme != Themes::Regular && theme == ConstantData::ActiveEventTheme; }
    static bool IsAnyThemeActive() { return ConstantData::ActiveEventTheme != Themes::Regular; }

private:
    void AtCreation() override { ApplyActiveTheme(); }
    void ApplyActiveTheme();
};
