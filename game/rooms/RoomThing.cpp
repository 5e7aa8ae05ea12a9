#include "game/rooms/RoomThing.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/rooms/PomboRoomRewamp.h"
#include "kit/ui/button.h"

REGISTER(RoomThing)
REGISTER(LightAnimPomboRoom)

Routine LightAnimPomboRoom::AnimateLights()
{
    for (;;) {
        LightImage->Show();
        co_await Seconds(0.3f);
        LightImage->Hide();
        co_await Seconds(1);
    }
}

// ---- what things do

static void Hop(Object& thing)
{
    float y = thing.position.y;
    Sequence(thing).Next(Move(thing, {Same, y + 30}, 0.16f).By(OutQuad)).Next(Move(thing, {Same, y}, 0.34f).By(OutBounce));
}

static void Nod(Object& thing) { Punch(thing, &Object::rotation, {0, 0, 9}, 0.8f, 4); }
static void Swing(Object& thing) { Punch(thing, &Object::rotation, {0, 0, 16}, 3.8f, 9); }
static void Squash(Object& thing) { Punch(thing, &Object::scale, {0.1f, -0.14f}, 0.6f, 4); }

/// Who sits on it is thrown up a little.
static void Bounce(Object& sofa)
{
    Squash(sofa);
    for (auto who : {"cushion", "Baby", "Cat"}) Hop(*sofa.Parent()->Find(who));
}

/// It shakes, and its hands run round once.
static void Strike(Object& clock)
{
    Nod(clock);
    Animate(*clock.Find("clock_hands"), 0, -360, 1, [hands = clock.Find("clock_hands")](float angle) { hands->rotation.z = angle; }).By(InOutSine);
}

static void Roll(Object& thing)
{
    float x = thing.position.x;
    Sequence(thing).Next(Move(thing, {x - 34, Same}, 0.3f).By(OutQuad)).Next(Move(thing, {x, Same}, 0.4f).By(OutBack));
}

/// Out on one side, and in again from there.
static void Drive(Object& thing)
{
    Vec3 home = thing.position;
    float out = home.x < 0 ? -800.0f : 800.0f;
    Sequence(thing).Next(Move(thing, {out, Same}, 0.6f).By(InQuad)).Pause(0.1f).Next(Move(thing, {home.x, Same}, 0.7f).By(OutBack));
}

/// To the end of its shelf and back.
static void Ride(Object& thing)
{
    float x = thing.position.x;
    Sequence(thing).Next(Move(thing, {x + 46, Same}, 0.6f).By(InOutQuad)).Next(Move(thing, {x - 46, Same}, 0.8f).By(InOutQuad)).Next(Move(thing, {x, Same}, 0.5f).By(InOutQuad));
}

static void Leap(Object& thing)
{
    Vec3 home = thing.position;
    Sequence(thing).Next(Move(thing, home + Vec3{-14, 96}, 0.36f).By(OutQuad)).Next(Move(thing, home, 0.36f).By(InQuad));
    Animate(thing, 0, 360, 0.72f, [thing = Ref<Object>(thing)](float angle) { thing->rotation.z = angle; }).By(Linear);
}

/// The next of its pictures takes the place of the one that was seen.
static void Change(Object& thing)
{
    auto& pictures = thing.Children();
    for (size_t i = 0; i < pictures.size(); ++i) {
        if (!pictures[i]->IsShown()) continue;
        pictures[i]->Hide();
        pictures[(i + 1) % pictures.size()]->Show();
        break;
    }
    Punch(thing, &Object::rotation, {0, 0, 4}, 0.5f, 3);
}

/// Its first part comes or goes: an open drawer, a light.
static void Toggle(Object& thing)
{
    auto& part = thing.Children().front();
    part->Show(!part->IsShown());
    Punch(thing, &Object::scale, {0.03f, 0.03f}, 0.3f, 2);
}

/// Its first part hops out of the row, and leans a little.
static void Pick(Object& row)
{
    Object& one = *row.Children().front();
    Hop(one);
    Sequence(one).Next(Rotate(one, {0, 0, -8}, 0.16f)).Next(Rotate(one, {}, 0.34f).By(OutBack));
}

/// With the light on the curtains close, and the wall is darker.
static void Evening(Object& lamp)
{
    auto light = lamp.Find("Light");
    bool on = !light->IsShown();
    light->Show(on);
    Fade(*lamp.Parent()->Find("Dusk"), on ? 1 : 0, 0.5f);
    for (auto name : {"Curtain_Left", "Curtain_Right"}) Scale(*lamp.Parent()->Find(name), {on ? 1.7f : 1, Same}, 0.5f).By(OutCubic);
}

/// Three high leaps, turning all the while.
static void Frolic(Object& thing)
{
    Vec3 home = thing.position;
    Sequence leaps(thing);
    for (float height : {70, 110, 50}) leaps.Next(Move(thing, home + Vec3{0, height}, 0.5f).By(OutQuad)).Next(Move(thing, home, 0.5f).By(InQuad)).Pause(0.1f);
    Animate(thing, 0, 720, 3.2f, [thing = Ref<Object>(thing)](float angle) { thing->rotation.z = angle; }).By(InOutSine);
}

/// Whoever is inside looks out, left and right.
static void Peep(Object& thing)
{
    auto inside = thing.Find("Inside");
    Vec3 low = inside->position;
    Sequence(inside).Pause(0.1f).Next(Move(inside, low + Vec3{0, 32}, 0.3f).By(OutBack)).Pause(1.1f).Next(Move(inside, low, 0.2f).By(InQuad));
    Sequence(inside).Pause(0.5f).Next(Rotate(inside, {0, 0, 10}, 0.2f)).Pause(0.2f).Next(Rotate(inside, {0, 0, -10}, 0.3f)).Pause(0.2f).Next(Rotate(inside, {}, 0.2f));
}

/// Its lid flies up, and shuts again.
static void Open(Object& box)
{
    auto lid = box.Find("Lid");
    Vec3 shut = lid->position;
    Sequence(lid).Next(Move(lid, shut + Vec3{26, 90}, 0.22f).By(OutBack)).Pause(1.4f).Next(Move(lid, shut, 0.24f).By(InQuad));
    Sequence(lid).Next(Rotate(lid, {0, 0, -24}, 0.22f)).Pause(1.4f).Next(Rotate(lid, {}, 0.24f));
    Punch(box, &Object::scale, {0.06f, -0.08f}, 0.5f, 3);
    if (box.Find("Inside")) Peep(box);
}

/// Its lid leans aside until the next touch.
static void Tip(Object& box)
{
    auto lid = box.Find("Lid");
    bool isOpen = lid->rotation.z != 0;
    Move(lid, lid->position + Vec3{26, 12} * (isOpen ? -1.0f : 1.0f), 0.3f).By(OutBack);
    Rotate(lid, {0, 0, isOpen ? 0.0f : -28.0f}, 0.3f).By(OutBack);
}

static auto WayTo(const std::string& what)
{
    static const std::map<std::string, void (*)(Object&)> ways = {{"hop", Hop}, {"nod", Nod}, {"squash", Squash}, {"bounce", Bounce}, {"strike", Strike}, {"roll", Roll}, {"drive", Drive}, {"ride", Ride}, {"leap", Leap},
        {"change", Change}, {"toggle", Toggle}, {"pick", Pick}, {"evening", Evening}, {"swing", Swing}, {"frolic", Frolic}, {"peep", Peep}, {"open", Open}, {"tip", Tip}};
    return ways.at(what);
}

void RoomThing::OnTap(Pointer&)
{
    auto& gate = *gameInputController::instance;
    auto room = object->Above<PomboRoomRewamp>();
    if (!gate.canInput || (isPlayedWith && !room->AreThingsClickble())) return;
    gate.DisableInputForDelay(seconds);
    std::string seen;
    for (auto& picture : object->Children())
        if (picture->IsShown()) seen = picture->name;
    if (!sounds.empty()) PlayBeside(*room, sounds[heard++ % sounds.size()]);
    WayTo(does)(*object);
    if (!effect.empty()) Create(effect, *object).Destroy(2);
    if (isPlayedWith) room->WhenTouched();
    CallHandler(*this, follows, seen);
}
