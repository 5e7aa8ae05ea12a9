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

/// There within a part of the time, and back in what is left of it: how far away it is, from 0 to 1.
static float ThereAndBack(float time, float part, float there(float), float back(float))
{
    return time < part ? there(time / part) : 1 - back((time - part) / (1 - part));
}

static void Hop(Object& thing)
{
    Throw(thing, &Object::position, 0.5f, [](float t) { return Vec3{0, 30 * ThereAndBack(t, 0.32f, OutQuad, OutBounce)}; });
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
    Throw(clock.Find("clock_hands"), &Object::rotation, 1, [](float t) { return Vec3{0, 0, -360 * InOutSine(t)}; });
}

static void Roll(Object& thing)
{
    Throw(thing, &Object::position, 0.7f, [](float t) { return Vec3{-34 * ThereAndBack(t, 0.43f, OutQuad, OutBack)}; });
}

/// Out on one side, and in again from there.
static void Drive(Object& thing)
{
    float way = (thing.position.x < 0 ? -800.0f : 800.0f) - thing.position.x;
    Throw(thing, &Object::position, 1.3f, [way](float t) { return Vec3{way * ThereAndBack(t, 0.46f, InQuad, OutBack)}; });
}

/// To the end of its shelf and back.
static void Ride(Object& thing)
{
    Throw(thing, &Object::position, 1.9f, [](float t) {
        return Vec3{t < 0.7f ? 46 * std::sin(t / 0.7f * 4.712f) : -46 * (1 - InOutQuad((t - 0.7f) / 0.3f))};
    });
}

static void Leap(Object& thing)
{
    Throw(thing, &Object::position, 0.72f, [](float t) { return Vec3{-14, 96} * ThereAndBack(t, 0.5f, OutQuad, InQuad); });
    Throw(thing, &Object::rotation, 0.72f, [](float t) { return Vec3{0, 0, 360 * t}; });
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
    Throw(one, &Object::rotation, 0.5f, [](float t) { return Vec3{0, 0, -8 * ThereAndBack(t, 0.32f, OutQuad, OutBack)}; });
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
    Throw(thing, &Object::position, 3.2f, [](float t) {
        static constexpr float heights[] = {70, 110, 50};
        int leap = std::min(int(t * 3), 2);
        return Vec3{0, heights[leap] * ThereAndBack(t * 3 - float(leap), 0.5f, OutQuad, InQuad)};
    });
    Throw(thing, &Object::rotation, 3.2f, [](float t) { return Vec3{0, 0, 720 * InOutSine(t)}; });
}

/// Out for a while, and in again.
static float Stays(float time) { return time < 0.2f ? OutBack(time / 0.2f) : time < 0.87f ? 1 : 1 - InQuad((time - 0.87f) / 0.13f); }

/// Whoever is inside looks out, left and right.
static void Peep(Object& thing)
{
    auto inside = thing.Find("Inside");
    Throw(inside, &Object::position, 1.7f, [](float t) { return Vec3{0, 32 * Stays(t)}; });
    Throw(inside, &Object::rotation, 1.7f, [](float t) { return Vec3{0, 0, 10 * std::sin(InOutSine(t) * 6.2832f)}; });
}

/// Its lid flies up, and shuts again.
static void Open(Object& box)
{
    Throw(box.Find("Lid"), &Object::position, 1.86f, [](float t) { return Vec3{26, 90} * Stays(t); });
    Throw(box.Find("Lid"), &Object::rotation, 1.86f, [](float t) { return Vec3{0, 0, -24 * Stays(t)}; });
    Punch(box, &Object::scale, {0.06f, -0.08f}, 0.5f, 3);
    if (box.Find("Inside")) Peep(box);
}

/// Its lid leans aside until the next touch.
static void Tip(Object& box)
{
    auto lid = box.Find("Lid");
    if (IsMoving(lid)) return;
    bool isOpen = lid->rotation.z != 0;
    Move(lid, lid->position + Vec3{26, 12} * (isOpen ? -1.0f : 1.0f), 0.3f).By(OutBack);
    Rotate(lid, {0, 0, isOpen ? 0.0f : -28.0f}, 0.3f).By(OutBack);
}

static auto WayTo(const std::string& what)
{
    static const std::map<std::string, void (*)(Object&)> ways = {{"hop", Hop}, {"nod", Nod}, {"squash", Squash},
        {"bounce", Bounce}, {"strike", Strike}, {"roll", Roll}, {"drive", Drive}, {"ride", Ride}, {"leap", Leap},
        {"change", Change}, {"toggle", Toggle}, {"pick", Pick}, {"evening", Evening}, {"swing", Swing}, {"frolic", Frolic},
        {"peep", Peep}, {"open", Open}, {"tip", Tip}};
    return ways.at(what);
}

void RoomThing::OnTap(Pointer&)
{
    auto& gate = *gameInputController::Instance;
    auto room = object->Above<PomboRoomRewamp>();
    if (!gate.canInput) return;
    if (isPlayedWith && !room->AreThingsClickble()) return gamePlaySound::Click();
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
