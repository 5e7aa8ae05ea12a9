/*
 * Before drawing, it fits the ribbon's width to the first active row, within minWidth and
 * maxWidth, and leaves it alone when no row is active.
 */
#include "game/gameplay/RibbonAutoWidth.h"
#include "kit/ui/arrange.h"

REGISTER(RibbonAutoWidth)

void RibbonAutoWidth::BeforeDrawing()
{
    auto found = std::find_if(rows.begin(), rows.end(), [](auto& row) { return row && row->IsActive(); });
    if (found == rows.end()) return;
    auto& row = **found;
    auto text = row.Get<Text>();
    auto group = row.Get<LayoutGroup>();
    float width = padding + (text ? text->PreferredWidth() : group ? group->Preferred().x : row.FullSize().x);
    object->size.x = std::clamp(width, minWidth, maxWidth);
    // The padding counts as well: a width of 950 against 760 gives 0.8, and up to 760 it stays at
    // 1.
    float scale = std::min(1.0f, maxWidth / width);
    row.scale = {std::copysign(scale, row.scale.x), scale, row.scale.z};       // it may stand in a mirrored ribbon
}
