#include "game/rooms/RoomThing.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/rooms/PomboRoomRewamp.h"
#include "kit/random.h"
#include "kit/ui/button.h"

REGISTER(RoomThing)

// ---- what things do

static void Hop(Object& thing)
{
    float y = thing.position.y;
    Sequence(thing).Next(Move(thing, {Same, y + 30}, 0.16f).By(OutQuad)).Next(Move(thing, {Same, y}, 0.34f).By(OutBounce));
}

static void Nod(Object& thing) { Punch(thing, &Object::rotation, {0, 0, 9}, 0.8f, 4); }
static void Squash(Object& thing) { Punch(thing, &Object::scale, {0.1f, -0.14f}, 0.6f, 4); }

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

/// With the light on the curtains close.
static void Evening(Object& lamp)
{
    auto light = lamp.Find("Light");
    bool on = !light->IsShown();
    light->Show(on);
    for (auto name : {"Curtain_Left", "Curtain_Right"}) Scale(*lamp.Parent()->Find(name), {on ? 1.7f : 1, Same}, 0.5f).By(OutCubic);
}

static auto WayTo(const std::string& what)
{
    static const std::map<std::string, void (*)(Object&)> ways = {{"hop", Hop}, {"nod", Nod}, {"squash", Squash}, {"roll", Roll}, {"drive", Drive}, {"ride", Ride}, {"leap", Leap},
        {"change", Change}, {"toggle", Toggle}, {"evening", Evening}};
    return ways.at(what);
}

void RoomThing::OnTap(Pointer&)
{
    auto& gate = *gameInputController::instance;
    auto room = object->Above<PomboRoomRewamp>();
    if (!gate.canInput || !room->AreThingsClickble()) return;
    gate.DisableInputForDelay(seconds);
    std::string seen;
    for (auto& picture : object->Children())
        if (picture->IsShown()) seen = picture->name;
    if (!sounds.empty()) PlayBeside(*room, sounds[size_t(Random(int(sounds.size())))]);
    WayTo(does)(*object);
    room->WhenTouched();
    CallHandler(*this, follows, seen);
}
