#include "game/home/MainMenuTile.h"
#include "game/content/AssetBundleManager.h"
#include "game/gameplay/GameRow.h"
#include "game/localisation/LocaleManager.h"
#include "game/savedata/UserDataManager.h"
#include "kit/files/delivery.h"

REGISTER(MainMenuTile)

const GameRow* MainMenuTile::Game() const { return GameRow::With(&GameRow::tile, object->name); }

bool MainMenuTile::IsWanted() const
{
    auto game = Game();
    return game && UserDataManager::GetReportCardElementData("ReportCardData", game->parentsKey) != "off";
}

/// "RedesignDigits" writes the digits on the plain picture, "MenuLabel" the English word.
void MainMenuTile::Dress()
{
    object->Show(IsWanted());
    if (!object->IsShown()) return;
    object->Get<Button>()->click = Game()->press + "(.)";
    bool english = LocaleManager::Code() == "EN", plain = !english && plainIcon.picture;
    object->Get<Image>()->sprite = plain ? plainIcon : icon;
    object->Find("RedesignDigits")->Show(plain);
    object->Find("MenuLabel")->Show(english);
    ShowMarks();
}

// ---- its marks

void MainMenuTile::WhenEnabled()
{
    Listen(AssetBundleManager::OnPackChanged, [this](std::string pack) {
        if (!Game() || Game()->pack != pack) return;
        bool waited = object->Find("ProgressIcon")->IsShown();
        ShowMarks();
        if (waited && AssetBundleManager::Instance->isBundleContains(pack)) Hop();
    });
}

void MainMenuTile::ShowMarks()
{
    auto& game = *Game();
    auto& packs = *AssetBundleManager::Instance;
    bool isHere = game.pack.empty() || packs.isBundleContains(game.pack) || Delivery::IsHere(game.pack);
    bool comes = !isHere && packs.IsRequested(game.pack);
    object->Find("DowloadICon")->Show(!isHere && !comes);
    object->Find("ProgressIcon")->Show(comes);
    object->Find("badge_animation")->Show(game.isNew && game.isNew());
}

/// The game has arrived: a child of three doesn't come back to its tile otherwise.
void MainMenuTile::Hop()
{
    Vec3 place = object->position;
    Sequence(object).Next(Move(object, place + Vec3{0, 26}, 0.18f).By(OutQuad)).Next(Move(object, place, 0.16f).By(InQuad))
        .Next(Move(object, place + Vec3{0, 8}, 0.1f).By(OutQuad)).Next(Move(object, place, 0.1f).By(InQuad));
}
