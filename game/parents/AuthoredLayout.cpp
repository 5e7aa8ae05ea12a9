#include "game/parents/AuthoredLayout.h"
#include "kit/draw/order.h"
#include "kit/ui/arrange.h"

void SetFullSize(Object& object, Vec3 size) { object.size = object.size + size - object.FullSize(); }

void AuthoredLayout::Capture(const std::vector<Ref<Object>>& drawn, const std::vector<Ref<Object>>& withAllInside)
{
    if (!pieces.empty()) return;
    for (auto& piece : drawn) pieces.push_back({piece, piece->anchor, piece->position, piece->size, piece->pivot});
    trees = withAllInside;
    for (auto& tree : trees) {
        for (auto& object : tree->Tree()) {
            Thing thing{object, object->FullSize(), object->position};
            if (auto text = object->Get<Text>()) thing.smallestText = text->minSize, thing.largestText = text->maxSize;
            if (auto image = object->Get<Image>()) thing.pieceScale = image->pieceScale;
            if (auto group = object->Get<LayoutGroup>()) thing.spacing = group->spacing;
            if (auto mask = object->Get<Mask>()) thing.padding = mask->padding;
            things.push_back(thing);
        }
    }
}

void AuthoredLayout::Scale(Object& root, float k) const
{
    auto isWithin = [&](const Object* object) {
        while (object && object != &root) object = object->Parent();
        return object != nullptr;
    };
    for (auto& thing : things) {
        if (!thing.object || !isWithin(thing.object.Get())) continue;
        Object& object = *thing.object;
        SetFullSize(object, thing.size * k);
        if (&object != &root) object.position = thing.position * k;
        if (auto text = object.Get<Text>()) {
            text->minSize = float(std::max(6, Round(thing.smallestText * k)));
            text->maxSize = std::max(text->minSize + 1, float(Round(thing.largestText * k)));
        }
        if (auto image = object.Get<Image>(); image && k > 0) image->pieceScale = thing.pieceScale * k;
        if (auto group = object.Get<LayoutGroup>()) group->spacing = thing.spacing * k;
        if (auto mask = object.Get<Mask>())
            for (size_t side = 0; side < 4; ++side) mask->padding[side] = thing.padding[side] * k;
    }
}

void AuthoredLayout::Restore()
{
    for (auto& tree : trees) if (tree) Scale(*tree, 1);
    for (auto& piece : pieces) {
        if (!piece.object) continue;
        Object& object = *piece.object;
        object.anchor = piece.anchor, object.pivot = piece.pivot, object.size = piece.size, object.position = piece.position;
        object.scale = {1, 1, 1};
    }
}

Vec3 AuthoredLayout::PlaceOf(Ref<Object> object) const
{
    return std::ranges::find_if(pieces, [&](auto& piece) { return piece.object == object; })->position;
}
