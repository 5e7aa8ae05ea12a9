/*
 * Small components for templates that change how a picture looks, each working on its own. They
 * differ in when they act: on a click or clip event, at the first frame, when shown, on a resize,
 * or before drawing, where they read anew what they follow. The outline instead rebuilds the mesh
 * it is given.
 */
#include "game/toolbox/Pictures.h"
#include "kit/files/pack.h"
#include <numbers>

REGISTER(ChangeSpriteOnEvent)
REGISTER(SetLocalizedImage)
REGISTER(LoadWebpImage)
REGISTER(RepeatingBgMoveSetup)
REGISTER(ItemTileSkin)
REGISTER(TiledHeightFill)
REGISTER(UILineBetween)
REGISTER(UIOutline8)

void ChangeSpriteOnEvent::Bind(Binder& b)
{
    b("lstofImages", lstofImages)("CurrentIndex", CurrentIndex)("Object", target)("audioSource", audioSource)("Clip", clips)
     ("OnImageChangebuttonClick", &ChangeSpriteOnEvent::OnImageChangebuttonClick)("PlayClip", &ChangeSpriteOnEvent::PlayClip);
}

void ChangeSpriteOnEvent::OnImageChangebuttonClick()
{
    if (lstofImages.empty()) return;
    // Wraps at the end: of three pictures, index 2 is followed by 0.
    CurrentIndex = (CurrentIndex + 1) % int(lstofImages.size());
    target->sprite = lstofImages[size_t(CurrentIndex)];
    target->SetNativeSize();
}

void ChangeSpriteOnEvent::PlayClip()
{
    if (!audioSource || clips.empty()) return;
    audioSource->PlayOnce(clips.front());
    // The clip just played goes to the back, A B C becoming B C A, so the front is the next one
    // due.
    std::rotate(clips.begin(), clips.begin() + 1, clips.end());
}

void SetLocalizedImage::AtFirstFrame()
{
    auto image = object->Get<Image>();
    if (!image) return;
    if (IsUpdateSprite) image->sprite = newSprite;
    if (IsUpdateSize) object->size = newSize;
    // Last, so that the size comes from the new picture.
    if (IsNativeSize) image->SetNativeSize();
}

void LoadWebpImage::Bind(Binder& b)
{
    b("AssignSprite", AssignSprite)("isCheckEnableEveryTime", isCheckEnableEveryTime)("ResetImagesAfterSet", &LoadWebpImage::ResetImagesAfterSet);
}

void LoadWebpImage::WhenEnabled()
{
    auto image = object->Get<Image>();
    if (isCheckedEnable || !AssignSprite || !image) return;
    image->sprite = AssignSprite;
    isCheckedEnable = !isCheckEnableEveryTime;
}

void LoadWebpImage::ResetImagesAfterSet(Sprite sprite)
{
    // Otherwise a picture already put on once would make WhenEnabled return early. An empty sprite
    // puts the present one on again.
    isCheckedEnable = false;
    if (sprite) AssignSprite = sprite;
    WhenEnabled();
}

void RepeatingBgMoveSetup::WhenEnabled()
{
    std::vector<Ref<Object>> pieces;
    for (auto& piece : UIElements->Children()) pieces.push_back(*piece), piece->Hide();
    Shuffle(pieces);
    for (size_t i : {0, 1}) pieces.at(i)->Show();
}

void ItemTileSkin::BeforeDrawing()
{
    if (!art) return;
    auto source = object->Get<Image>();
    art->sprite = source->sprite;
    art->material = source->material;
}

void TiledHeightFill::Layout()
{
    auto image = object->Get<Image>();
    if (!image || !image->sprite.picture) return;
    image->kind = Image::Kind::Tiled;
    // A place 200 high and a picture 50 high give 4. The floor of 1 keeps the scale above zero
    // while the place has no height.
    image->pieceScale = std::max(object->FullSize().y, 1.0f) / image->sprite.picture->size.y;
}

void UILineBetween::BeforeDrawing()
{
    if (!from || !to) return;
    auto toParent = object->Parent()->ToWorld().Inverse();
    Vec3 end = toParent * to->WorldPosition(), way = toParent * from->WorldPosition() - end;
    float length = way.Length();
    if (length < 0.01f) return;
    object->pivot = {0.5f, 0};
    // Unrotated the line points up, which is 90 degrees to atan2.
    object->rotation = {0, 0, std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float> - 90};
    object->size.y = length / object->scale.y + bottomPad;
    // With from at (0, 100), to at (0, 0), scale 2 and pad 10, the size is 60 and the place (0,
    // -20): the line covers 120 and ends at from.
    object->SetLocalPosition(end - way * (bottomPad * object->scale.y / length));
}

void UIOutline8::Change(MeshBuilder& mesh)
{
    static constexpr Vec3 ways[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}, {0.7071f, 0.7071f}, {-0.7071f, 0.7071f},
        {0.7071f, -0.7071f}, {-0.7071f, -0.7071f}};
    if (size <= 0) return;
    auto own = std::exchange(mesh, {});
    auto add = [&](const std::vector<Vertex>& corners) {
        auto first = mesh.corners.size();
        mesh.corners.insert(mesh.corners.end(), corners.begin(), corners.end());
        for (auto corner : own.triangles) mesh.triangles.push_back(std::uint16_t(first + corner));
    };
    for (Vec3 way : ways) {
        auto copy = own.corners;
        for (auto& corner : copy)
            corner.place = corner.place + way * size, corner.color = {effectColor.r, effectColor.g, effectColor.b, effectColor.a * corner.color.a};
        add(copy);
    }
    // Last, so that the picture lies over its rim. Indexes have 16 bits, so nine times its corners
    // must fit in them.
    add(own.corners);
}
