#pragma once
#include "game/keys/ExplicitKeyboardNavigation.h"

/// The way of the keys over the home: round through the tiles, the buttons below and those above; up and down from group to group.
class MainScreenNavigation : public ExplicitKeyboardNavigation {
    void AtFirstFrame() override;
    std::vector<Ref<Selectable>> Selectables() override;
    Ref<Selectable> FindNextSelectable(const std::vector<Ref<Selectable>>& all, Ref<Selectable> from, Arrow arrow) override;
    void ScrollTo(Ref<Selectable> control) override;

    std::vector<Ref<Selectable>> homeTopRow, homeBottomRow, homeBar, homeTopIcons;
};
