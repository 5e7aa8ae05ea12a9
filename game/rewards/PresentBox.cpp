/*
 * Moves a present box: it drops in, shakes, hops, opens, shuts and flies off, by tweens that are
 * started and not waited for. The lid's goals are reckoned from lidPlace, stored at creation,
 * while the box's own moves take its position at the time of the call.
 */
#include "game/rewards/PresentBox.h"
#include "kit/ui/canvas.h"

REGISTER(PresentBox)

void PresentBox::Settle()
{
    Sequence(object).Next(Scale(object, {full.x * 1.07f, full.y * 0.88f, 1}, 0.1f).By(OutQuad)).Next(Scale(object, full, 0.5f).By(OutElastic));
}

void PresentBox::Arrive(float after)
{
    Vec3 place = object->position;
    object->position.y += Canvas::ScreenOf(*object).FullSize().y;
    object->Show();
    Move(object, place, 0.45f).By(InQuad).After(after).Then([this] { Settle(); });
}

void PresentBox::Rattle() { Punch(object, &Object::rotation, {0, 0, 4}, 0.4f, 4); }

void PresentBox::Hop()
{
    // Call it on a box at rest: a place read in mid-flight would become the one it lands on.
    Vec3 place = object->position;
    Sequence(object).Next(Move(object, place + Vec3{0, 70}, 0.2f).By(OutQuad)).Next(Move(object, place, 0.2f).By(InQuad).Then([this] { Settle(); }));
}

void PresentBox::Open()
{
    Settle();
    Rotate(lid, {0, 0, -34}, 0.5f).By(OutBack).After(0.1f);
    MoveAlong(lid, {lidPlace + Vec3{130, 260}, lidPlace + Vec3{292, 70}}, 0.5f).By(OutQuad).After(0.1f);
}

void PresentBox::CloseLid()
{
    Rotate(lid, {}, 0.2f).By(InQuad);
    Move(lid, lidPlace, 0.2f).By(InQuad).Then([this] { Settle(); });
}

void PresentBox::Leave(float after)
{
    // A box at -200 leaves to the left, one at 0 or 200 to the right.
    float side = object->position.x < 0 ? -1 : 1;
    Vec3 place = object->position;
    MoveAlong(object, {place + Vec3{side * 150, 130}, place + Vec3{side * 300}, place + Vec3{side * 550, 110},
        place + Vec3{side * 900}}, 0.9f).By(InQuad).After(after);
}
