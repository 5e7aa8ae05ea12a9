#pragma once
#include "kit/kit.h"
#include "kit/ui/pointers.h"

// Small motions that screens are made lively with, in their templates.

/// Lets its object arrive whenever it shows: from another place, size or transparency to how its template has it.
class Entrance : public Component {
public:
    /// How large an object is at rest, also when its entrance has just made it smaller.
    static Vec3 RestingScale(const Object& object)
    {
        auto entrance = object.Get<Entrance>();
        return entrance && entrance->size != Vec3() ? entrance->size : object.scale;
    }

private:
    void Bind(Binder& b) override;
    void AtCreation() override { place = object->position, size = object->scale, full = object->alpha; }
    void WhenEnabled() override;
    void WhenDisabled() override;

    Vec3 from;                                              // so far off it starts
    float scale = 1, alpha = 1;                             // of what it will have
    float seconds = 0.25f, after = 0;
    bool overshoots = true;                                 // once, softly

    Vec3 place, size;
    float full = 1;
};

/// Grows a little and shrinks again, without end.
class Breathes : public Component {
    void Bind(Binder& b) override { b("to", to)("seconds", seconds)("after", after); }
    void AtCreation() override { size = Entrance::RestingScale(*object); }
    void WhenEnabled() override;
    void WhenDisabled() override;

    float to = 1.05f, seconds = 2.4f, after = 1;            // after its entrance
    Vec3 size;
    Ref<Tween> breath;
};

/// Goes so far and back again, without end: an arrow that points.
class Hops : public Component {
    void Bind(Binder& b) override { b("to", to)("seconds", seconds); }
    void AtCreation() override { place = object->position; }
    void WhenEnabled() override { Move(object, place + to, seconds).By(InOutSine).Swing(); }
    void WhenDisabled() override { StopTweens(object), object->position = place; }

    Vec3 to, place;
    float seconds = 0.5f;
};

/// Hangs in the air: up and down, and turning a little, each at its own beat.
class Sways : public Component {
public:
    float height = 6, angle = 2, seconds = 2.6f;

private:
    void Bind(Binder& b) override { b("height", height)("angle", angle)("seconds", seconds); }
    void WhenEnabled() override { beat = Random(0.0f, 1.0f); }
    void EachFrame() override;
    void WhenDisabled() override;

    float beat = 0, lift = 0;
};

/// Turns slowly on and on.
class Spins : public Component {
    void Bind(Binder& b) override { b("speed", speed); }
    void EachFrame() override { object->rotation.z = float(std::fmod(Clock::Now() * speed, 360)); }

    float speed = 8;                                        // degrees a second
};

/// A control that gives way while a finger is on it.
class GivesWay : public Component, public HandlesPress {
    void AtCreation() override { size = Entrance::RestingScale(*object); }
    void OnPress(Pointer&) override { gives = true, Glide(Scale(object, Full() * 0.94f, 0.08f)); }
    void OnRelease(Pointer&) override { Rise(); }
    void EachFrame() override { if (gives && Pointers::Touches().empty()) Rise(); }         // while the events are off nobody tells
    void Rise() { gives = false, Glide(Scale(object, Full(), 0.25f)).By(OutBack); }
    Vec3 Full() const { return {std::copysign(size.x, object->scale.x), size.y, size.z}; }      // it may stand in a mirrored row

    Vec3 size;
    bool gives = false;
};

/// A firework that opens and fades, again and again.
class Firework : public Component {
    void Bind(Binder& b) override { b("beat", beat); }
    void AtCreation() override { object->alpha = 0; }
    void WhenEnabled() override;
    void WhenDisabled() override { StopTweens(object); }

    float beat = 0;                                         // seconds until the first
};
