/*
 * Gives a balloon its look and number, lets it rise and sway, and carries out what the mode
 * decides about a touch. The rise moves the whole object while the sway moves Float inside it, so
 * the two run side by side and the rise can be stopped alone. A press is only passed on to
 * BalloonPopMode, which answers with Pop, Refuse or Burst; each of these sets isTouched, which
 * shuts out further presses and keeps the balloon from being reported as lost.
 */
#include "game/modes/number_games/BalloonExplosion.h"
#include "game/gameplay/BalloonBurst.h"
#include "game/localisation/Words.h"
#include "game/modes/number_games/BalloonPopMode.h"
#include "kit/draw/camera.h"
#include "kit/files/pack.h"

REGISTER(BalloonExplosion)

struct Shape { const char* name; Vec3 size; float number, raise; };
static constexpr Shape shapes[] = {
    {"touch_number/balloon_", {220, 330}, 150, 0}, {"balloon_pop/heart_", {236, 340}, 134, 10}, {"balloon_pop/star_", {236, 340}, 126, 0}};

struct Dye { const char* name; Color edge; };               // of its number
static constexpr Dye dyes[] = {
    {"red", {0.74f, 0.1f, 0.17f}}, {"orange", {0.84f, 0.36f, 0.02f}}, {"yellow", {0.86f, 0.54f, 0.02f}}, {"green", {0.03f, 0.5f, 0.25f}},
    {"blue", {0.06f, 0.36f, 0.76f}}, {"purple", {0.36f, 0.18f, 0.74f}}, {"pink", {0.8f, 0.18f, 0.52f}}};

void BalloonExplosion::Bind(Binder& b)
{
    b("Float", Float)("skin", skin)("NumberText", NumberText)("OnUnseen", &BalloonExplosion::OnUnseen);
}

// Meant to be called once for each balloon, as the raise is added to the number's place. Two
// digits are written smaller: a 12 on a heart gets 134 * 0.82, about 110.
void BalloonExplosion::Carry(int number)
{
    BalloonNumber = number;
    auto& shape = shapes[Random(int(std::size(shapes)))];
    auto& dye = dyes[Random(int(std::size(dyes)))];
    skin->sprite = Assets::FindSprite(std::string(shape.name) + dye.name);
    skin->object->size = shape.size;
    NumberText->size = shape.number * (number < 10 ? 1 : 0.82f);
    WriteNumber(*NumberText, number);
    NumberText->outlineColor = dye.edge;
    NumberText->object->position.y += shape.raise;
    float size = Random(0.7f, 0.84f);
    object->scale = {size, size, 1};
}

/// It slips into the picture from below, and then hangs in the air.
void BalloonExplosion::AtFirstFrame()
{
    float side = Random(2) ? 1 : -1;
    Float->position = {-7 * side, -220};
    Move(Float, {Same, 0}, 1.2f).By(OutQuad);
    Float->rotation.z = 4 * side;
    Move(Float, {7 * side, Same}, 1.5f).By(InOutSine).Swing();
    Rotate(Float, {0, 0, -4 * side}, 1.5f).By(InOutSine).Swing();
}

void BalloonExplosion::Rise()
{
    // Rise is called again after a pause, and the old tween must not pull along with the new one.
    // The time is the same from any height, so a balloon resumed halfway goes on more slowly.
    Stop(rise);
    rise = Move(object, {Same, 1200}, Random(25.0f, 28.0f));
}

void BalloonExplosion::OnPress(Pointer& finger)
{
    if (!isTouched && finger.place.y > 35) BalloonPopMode::Instance->OnTouch(*this);
}

void BalloonExplosion::Pop()
{
    // Set at once, not after the swelling, so that a second press within that tenth of a second
    // does nothing. The object is not destroyed here, since the mode still needs its number.
    isTouched = true;
    StopTweens(object);
    StopTweens(Float);
    Scale(object, object->scale * 1.15f, 0.1f).Then([this] {
        BurstBalloon(*skin);
        NumberText->color = {0.016f, 0.396f, 0.522f};
        NumberText->outlineColor = {};
    });
}

void BalloonExplosion::Refuse()
{
    isTouched = true;
    // The rise is not stopped, so OnUnseen removes the balloon later. The punch is measured by the
    // balloon's own scale to look alike on small and large ones.
    Punch(object, &Object::scale, Vec3{0.16f, -0.12f} * object->scale.x, 0.8f, 5);
    Fade(object, 0.5f, 0.4f);
}

void BalloonExplosion::Burst()
{
    isTouched = true;
    StopTweens(object);
    BurstBalloon(*skin);
    NumberText->object->Hide();
    object->Destroy(1);
}

/// High above the picture; or the game is being left, and then it is still to be seen.
void BalloonExplosion::OnUnseen()
{
    if (object->Get<InView>()->IsVisible()) return;
    if (!isTouched) BalloonPopMode::Instance->OnLost(*this);
    object->Destroy();
}
