#include "kit/ui/slider.h"
#include "kit/kit.h"

REGISTER(Slider)

void Slider::Bind(Binder& b)
{
    Selectable::Bind(b);
    b("value", value)("low", low)("high", high)("whole", whole)("upright", upright)("handle", handle)("fill", fill)("change", change);
}

/// How far up the track the value stands.
float Slider::Part() const { return high > low ? (value - low) / (high - low) : 0; }

void Slider::Show()
{
    auto axis = upright ? &Vec3::y : &Vec3::x;
    float part = Part();
    if (handle) handle->anchor.min.*axis = handle->anchor.max.*axis = part;
    if (fill) fill->anchor.max.*axis = part;
}

void Slider::Set(float wish, bool tells)
{
    wish = std::min(std::max(low, whole ? float(Round(wish)) : wish), high);
    bool isNew = std::exchange(value, wish) != wish;
    Show();
    if (!isNew || !tells) return;
    CallHandler(*this, change, std::to_string(value));
    Changed.Raise(value);
}

/// Where on the track a finger is.
float Slider::Fraction(Pointer& finger) const
{
    Object& track = handle ? *handle->Parent() : *object;
    auto axis = upright ? &Vec3::y : &Vec3::x;
    float length = track.FullSize().*axis;
    return length > 0 ? finger.In(track).*axis / length + track.pivot.*axis : 0;
}

/// A press beside the handle brings it there; one on it takes it where it is.
void Slider::OnPress(Pointer& finger)
{
    if (!IsUsable()) return;
    auto axis = upright ? &Vec3::y : &Vec3::x;
    float away = Fraction(finger) - Part();
    bool onHandle = handle && std::abs(finger.In(*handle).*axis) <= handle->FullSize().*axis / 2;
    grip = onHandle ? away : 0;
    if (!onHandle) OnDrag(finger);
}

void Slider::OnDrag(Pointer& finger)
{
    if (IsUsable()) Set(low + (Fraction(finger) - grip) * (high - low));
}

bool Slider::OnKey(const std::string& key)
{
    float step = whole ? 1 : (high - low) / 10;
    if (!IsUsable() || !followsKeys || (key != (upright ? "Up" : "Right") && key != (upright ? "Down" : "Left"))) return false;
    Set(value + (key == "Up" || key == "Right" ? step : -step));
    return true;
}
