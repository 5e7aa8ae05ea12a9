#include "game/home/MainMenuLayout.h"
#include "game/gameplay/GameRow.h"
#include "game/localisation/LocaleManager.h"
#include "game/savedata/UserDataManager.h"

REGISTER(MainMenuTile)
REGISTER(MainMenuLayout)

void MainMenuTile::Bind(Binder& b)
{
    b("useCustomPosition", useCustomPosition)("customPosition", customPosition)("scale", scale)("icon", icon)("plainIcon", plainIcon);
}

/// "RedesignDigits" writes the digits on the plain picture, "MenuLabel" the English word.
void MainMenuTile::Dress()
{
    bool english = LocaleManager::Code() == "EN";
    object->Get<Image>()->sprite = english ? icon : plainIcon;
    if (auto digits = object->Find("RedesignDigits")) digits->Show(!english);
    if (auto label = object->Find("MenuLabel")) label->Show(english);
}

void MainMenuLayout::Bind(Binder& b)
{
    b("strip", strip)("content", content)("columnsPerPage", columnsPerPage)("columnCenters", columnCenters)("rowBaselines", rowBaselines)
     ("columnSpacing", columnSpacing)("rightPadding", rightPadding)("tallScreenRowSpread", tallScreenRowSpread)
     ("maxTallScreenScale", maxTallScreenScale)("tallScreenExtraForMaxScale", tallScreenExtraForMaxScale)("designHeight", designHeight);
}

float MainMenuLayout::Spare() const { return std::max(0.0f, strip->FullSize().y - designHeight); }

void MainMenuLayout::Apply()
{
    tileScale = 1 + std::min(1.0f, Spare() / tallScreenExtraForMaxScale) * (maxTallScreenScale - 1);
    content->scale = {tileScale, tileScale, 1};

    visibleTiles.clear();
    for (auto& tile : content->FindAll<MainMenuTile>(Among::All)) {
        if (auto game = GameRow::With(&GameRow::tile, tile->object->name))
            tile->object->Show(UserDataManager::GetReportCardElementData("ReportCardData", game->parentsKey) != "off");
        tile->Dress();
        if (tile->object->IsShown()) visibleTiles.push_back(tile->object);
    }

    int rows = std::max(1, int(rowBaselines.size())), pageSize = rows * columnsPerPage, count = int(visibleTiles.size());
    for (int i = 0; i < count; ++i) {
        auto tile = visibleTiles[i]->Get<MainMenuTile>();
        int page = i / pageSize, onPage = std::min(pageSize, count - page * pageSize), columns = (onPage + rows - 1) / rows;
        int row = i % pageSize / columns, column = i % pageSize % columns + page * columnsPerPage;
        Object& place = *tile->object;
        place.anchor = {{0, 0.5f}, {0, 0.5f}};
        place.pivot = {0.5f, 0};
        place.position = tile->useCustomPosition ? tile->customPosition : Vec3{ColumnX(column), RowBaseline(row)};
        place.scale = {tile->scale, tile->scale, 1};
    }
    FitContent();
}

/// The content is as wide as its tiles and never narrower than the strip.
void MainMenuLayout::FitContent()
{
    float right = 0;
    for (auto& tile : visibleTiles) right = std::max(right, tile->position.x + tile->size.x * tile->scale.x / 2);
    content->size.x = std::max(right + rightPadding, strip->FullSize().x / tileScale);
}

float MainMenuLayout::ColumnX(int column) const
{
    if (columnCenters.empty()) return (column + 0.5f) * columnSpacing;
    int known = int(columnCenters.size());
    return column < known ? columnCenters[column] : columnCenters.back() + columnSpacing * (column - known + 1);
}

/// The rows move apart where there is room.
float MainMenuLayout::RowBaseline(int row) const
{
    int rows = int(rowBaselines.size());
    if (!rows) return 0;
    if (rows == 1) return rowBaselines[0];
    float room = std::max(0.0f, strip->FullSize().y - designHeight * tileScale);
    return rowBaselines[row] + (0.5f - float(row) / (rows - 1)) * room * tallScreenRowSpread / tileScale;
}
