#include "game/modes/feed_fruits/FeedTheFruitsMode_DropZone.h"
#include "kit/ui/canvas.h"

REGISTER(FeedTheFruitsMode_DropZone)

static constexpr float place = 142;

void FeedTheFruitsMode_DropZone::AtFirstFrame()
{
    figure->Play("no_tail", true, 3);
    Run(IdleLoop());
}

/// After three to five quiet rounds he looks about.
Routine FeedTheFruitsMode_DropZone::IdleLoop()
{
    for (;;) {
        co_await Seconds(float(Random(3, 6)) * Skeleton::LengthOf("idle"));
        if (figure->Current()->name == "idle" && !isHungry) Do("look");
    }
}

float FeedTheFruitsMode_DropZone::Do(const std::string& clip)
{
    auto own = !isLeft && Skeleton::Has(clip + "/right") ? clip + "/right" : clip;
    figure->Play(own);
    figure->Queue("idle", true);
    return Skeleton::LengthOf(own);
}

Routine FeedTheFruitsMode_DropZone::Walk(bool in)
{
    float side = isLeft ? -1.0f : 1.0f, outside = Canvas::ScreenOf(*object).FullSize().x / 2 + 160;
    if (in) object->position.x = side * outside;
    object->Show();
    figure->Play(in == isLeft ? "walk" : "walk/left", true);
    co_await Move(object, {side * (in ? place : outside), Same}, 2.5f).By(in ? OutQuad : InQuad);
    figure->Play("settle");
    figure->Queue("idle", true);
}

void FeedTheFruitsMode_DropZone::Eat(Object& piece, Sprite crumb)
{
    Await({});
    Move(piece, {0, -10}, 0.3f).By(OutQuad);
    for (auto& side : crumbs) side->sprites = {crumb};
    Scale(piece, {}, 0.3f).By(InBack).Then([this] {
        for (auto& side : crumbs) side->Play();
    });
    piece.Destroy(0.4f);
    CallAfter(0.2f, [this] { Do("munch"); });
}

void FeedTheFruitsMode_DropZone::Await(Ref<Object> piece)
{
    Vec3 way = piece ? mouth->ToWorld().Inverse() * piece->WorldPosition() : Vec3{};
    bool isNear = piece && way.Length() < 420;
    if (isNear) figure->Lead("head", std::clamp(way.x / 30, -6.0f, 6.0f));
    if (isHungry == isNear) return;
    isHungry = isNear;
    if (isHungry) return figure->Play("hungry", true, 2);
    figure->Clear(2);
    figure->Lead("head");
}
