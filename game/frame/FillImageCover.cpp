#include "game/frame/FillImageCover.h"
#include "kit/files/pack.h"
#include "kit/ui/canvas.h"

REGISTER(FillImageCover)

void FillImageCover::Bind(Binder& b)
{
    b("bottomPanelRect", bottomPanelRect)("aspectStart", aspectStart)("aspectEnd", aspectEnd)("maxNegativeYOffset", maxNegativeYOffset);
}

void FillImageCover::BeforeDrawing()
{
    auto canvas = object->Above<Canvas>();
    auto picture = object->Get<Image>()->sprite.picture;
    if (!canvas || !picture) return;
    Vec3 room = canvas->object->FullSize(), size = picture->size;
    object->anchor = {};
    object->position = {};
    object->size = size * std::max(room.x / size.x, room.y / size.y);
    if (!bottomPanelRect) return;
    float aspect = std::max(room.x, room.y) / std::min(room.x, room.y);
    float way = aspectStart == aspectEnd ? 0 : std::clamp((aspect - aspectStart) / (aspectEnd - aspectStart), 0.0f, 1.0f);
    bottomPanelRect->position.y = std::min(0.0f, maxNegativeYOffset * way);
}
