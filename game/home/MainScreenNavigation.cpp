#include "game/home/MainScreenNavigation.h"
#include "game/gameplay/CarModeManager.h"
#include "game/home/MainMenuLayout.h"
#include "kit/draw/camera.h"

REGISTER(MainScreenNavigation)

/// After a game that was a scene of its own the home is made anew: it goes on where the child left it.
void MainScreenNavigation::AtFirstFrame()
{
    auto& played = CarModeManager::Instance().tile;
    auto tile = played.empty() ? Ref<Object>() : object->Find(played);
    if (!tile) return;
    Firstselectable = tile->Get<Selectable>();
    MainMenuLayout::Instance->ScrollTo(tile);
}

std::vector<Ref<Selectable>> MainScreenNavigation::Selectables()
{
    for (auto group : {&homeTopRow, &homeBottomRow, &homeBar, &homeTopIcons}) group->clear();
    auto& tiles = MainMenuLayout::Instance->VisibleTiles();
    auto [lowest, highest] = std::minmax_element(tiles.begin(), tiles.end(), [](auto& a, auto& b) { return a->position.y < b->position.y; });
    float between = tiles.empty() ? 0 : ((*lowest)->position.y + (*highest)->position.y) / 2;
    for (auto& control : ExplicitKeyboardNavigation::Selectables()) {
        bool isTile = control->object->Parent() == object.Get();
        if (isTile) (control->object->position.y >= between ? homeTopRow : homeBottomRow).push_back(control);
        else (MiddleOf(*control->object).y < MiddleOf(*object->Parent()).y ? homeBar : homeTopIcons).push_back(control);
    }
    std::vector<Ref<Selectable>> ring;
    for (auto group : {&homeTopRow, &homeBottomRow, &homeBar, &homeTopIcons}) {
        std::sort(group->begin(), group->end(), [](auto& a, auto& b) { return MiddleOf(*a->object).x < MiddleOf(*b->object).x; });
        ring.insert(ring.end(), group->begin(), group->end());
    }
    return ring;
}

Ref<Selectable> MainScreenNavigation::FindNextSelectable(const std::vector<Ref<Selectable>>& all, Ref<Selectable> from, Arrow arrow)
{
    if (arrow == Arrow::Left || arrow == Arrow::Right) return NextInRow(all, from, arrow);
    auto isIn = [&](auto& group) { return std::find(group.begin(), group.end(), from) != group.end(); };
    auto nearest = [&](std::initializer_list<const std::vector<Ref<Selectable>>*> groups) -> Ref<Selectable> {
        auto away = [&](auto& control) {                    // tiles that have to be scrolled in come after all others
            float x = MiddleOf(*control->object).x;
            return std::abs(x - MiddleOf(*from->object).x) + (x < 0 || x > float(Screen::width) ? 1e6f : 0);
        };
        for (auto group : groups)
            if (!group->empty()) return *std::min_element(group->begin(), group->end(), [&](auto& a, auto& b) { return away(a) < away(b); });
        return {};
    };
    bool up = arrow == Arrow::Up;
    if (isIn(homeTopRow)) return up ? nearest({&homeTopIcons}) : nearest({&homeBottomRow, &homeBar});
    if (isIn(homeBottomRow)) return up ? nearest({&homeTopRow}) : nearest({&homeBar});
    if (isIn(homeBar)) return up ? nearest({&homeBottomRow, &homeTopRow}) : Ref<Selectable>();
    return up ? Ref<Selectable>() : nearest({&homeTopRow, &homeBottomRow});
}

void MainScreenNavigation::ScrollTo(Ref<Selectable> control)
{
    if (control->object->Parent() == object.Get()) MainMenuLayout::Instance->ScrollTo(control->object);
}
