#include "game/home/MainMenuTile.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/StackManager.h"
#include "game/gameplay/GameRow.h"
#include "game/localisation/LocaleManager.h"
#include "game/savedata/UserDataManager.h"
#include "game/seasons/EventThemeController.h"

REGISTER(MainMenuTile)

const GameRow* MainMenuTile::Game() const { return GameRow::With(&GameRow::tile, object->name); }

bool MainMenuTile::IsWanted() const
{
    auto game = Game();
    if (game && game->season != Themes::Regular && !EventThemeController::IsThemeActive(game->season)) return false;
    return game && UserDataManager::GetReportCardElementData("ReportCardData", game->parentsKey) != "off";
}

/// "RedesignDigits" writes the digits on the plain picture, "MenuLabel" the English word.
void MainMenuTile::Dress()
{
    object->Show(IsWanted());
    if (!object->IsShown()) return;
    object->Get<Button>()->click = Game()->press + "(.)";
    object->Get<Image>()->sprite = IsPlain() ? plainIcon : icon;
    object->Find("RedesignDigits")->Show(IsPlain());
    object->Find("MenuLabel")->Show(LocaleManager::Code() == "EN");
    ShowMarks();
}

bool MainMenuTile::IsPlain() const { return LocaleManager::Code() != "EN" && plainIcon.picture; }

void MainMenuTile::PutPictureOn(Object& shown) const
{
    shown.Get<Image>()->sprite = IsPlain() ? plainIcon : icon;
    if (!IsPlain()) return;
    Object& digits = Copy(*object->Find("RedesignDigits"), shown);
    digits.scale = Vec3{1, 1, 1} * (shown.FullSize().x / object->FullSize().x);
    digits.Show();
}

// ---- its marks

void MainMenuTile::WhenEnabled()
{
    Listen(StackManager::OnScreenStatusUpdatedEvent, [this](bool, std::string) { ShowMarks(); });      // what was new may be open now
    Listen(AssetBundleManager::OnPackChanged, [this](std::string) {
        bool waited = object->Find("ProgressIcon")->IsShown();
        ShowMarks();
        if (waited && Game()->IsHere()) Hop();
    });
}

void MainMenuTile::ShowMarks()
{
    if (!Game()) return;
    auto& game = *Game();
    object->Find("DowloadICon")->Show(!game.IsHere() && !game.IsComing());
    object->Find("ProgressIcon")->Show(game.IsComing());
    object->Find("badge_animation")->Show(game.isNew && game.isNew());
}

/// The game has arrived: a child of three doesn't come back to its tile otherwise.
void MainMenuTile::Hop()
{
    Throw(object, &Object::position, 0.54f, [](float t) { return Vec3{0, t < 0.63f ? 262 * t * (0.63f - t) : 234 * (t - 0.63f) * (1 - t)}; });
}
