#include "game/parents/ModeToDisplay.h"
#include "game/gameplay/GameRow.h"
#include "game/grownups/ParentPage.h"
#include "game/home/MainMenuTile.h"
#include "game/home/ModeVisibilityToggle.h"
#include "kit/ui/arrange.h"

REGISTER(ModeToDisplay)

static constexpr const char* classics[] = {"IsTracingMode", "IsCountingMode", "IsTouchNumMode", "IsFillBlankMode", "IsBalloonPopMode",
                                           "IsCarMode", "IsFishMode", "IsTrainMode", "IsSpellingMode", "IsGame2048Mode"};

void ModeToDisplay::AtFirstFrame()
{
    auto& home = StackManager::Instance->CanvasUI();
    auto tiles = home.Find("MainScreenParent")->FindAll<MainMenuTile>(Among::All);
    std::ranges::stable_sort(tiles, {}, [](auto& tile) {
        auto game = GameRow::With(&GameRow::tile, tile->object->name);
        return game ? std::ranges::find(classics, game->parentsKey) - classics : std::ssize(classics) + 1;
    });
    for (auto& tile : tiles)
        if (auto game = GameRow::With(&GameRow::tile, tile->object->name); game && game->dresses.empty() && game->tile != "box6_funmode")
            AddCell(*tile->object);
    LockLastToggle();
    WhenResized();
}

void ModeToDisplay::WhenResized() { grid->Get<LayoutGroup>()->cell.y = RowHeight(206, grid->Parent()->FullSize().y - 10); }

/// With the game's picture as the home has it.
void ModeToDisplay::AddCell(Object& tile)
{
    Object& made = Copy(*cell, *grid);
    made.name = tile.name;
    auto key = GameRow::With(&GameRow::tile, tile.name)->parentsKey;
    tile.Get<MainMenuTile>()->PutPictureOn(*made.Find("Icon"));
    auto toggle = made.Get<Toggle>("CheckMark-Toggle");
    toggle->object->Get<ModeVisibilityToggle>()->key = key;
    made.Show();
    auto paint = [icon = made.Find("Icon")](bool on) { icon->alpha = on ? 1 : 0.42f; };
    paint(toggle->IsOn());
    Listen(toggle->Changed, [this, paint](bool on) { paint(on), LockLastToggle(); });
    if (std::ranges::find(classics, key) != std::end(classics)) older.push_back(toggle);
}

void ModeToDisplay::LockLastToggle()
{
    auto left = std::ranges::count_if(older, [](auto& toggle) { return toggle->IsOn(); });
    for (auto& toggle : older) toggle->interactable = left > 1 || !toggle->IsOn();
}
