#include "kit/ui/pointers.h"
#include "kit/draw/camera.h"
#include "kit/draw/order.h"
#include "kit/kit.h"
#include "kit/ui/canvas.h"
#include <set>

Vec3 Pointer::World() const { return Camera::ToWorld(place); }
Vec3 Pointer::In(Object& object) const { return object.ToWorld().Inverse() * World(); }

// ---- what the device reports waits here for the next frame

namespace {

struct Report { enum Kind { Press, Move, Release, Scroll, KeyDown, KeyUp, Type } kind; int finger = 0; Vec3 place, notches; std::string text; };
std::vector<Report> reports;
std::set<std::string> held, wentDown;

struct Finger : Pointer {
    bool counts = false;                            // its press has arrived
    bool mayTap = false;
    Ref<Component> pressed, tapped, follower;       // who handles its press, its tap and its drag
    std::vector<Ref<Object>> hovered;
};
std::map<int, Finger> fingers;
std::vector<Pointers::Touch> touches;
Ref<Selectable> selected;

template <class Kind, class F>
void Tell(Ref<Component> handler, F call)
{
    if (handler && handler->IsActive()) Guard(*handler, [&] { call(*dynamic_cast<Kind*>(handler.Get())); });
}

Ref<Object> Front(Vec3 pixel)
{
    auto all = Pointers::Under(pixel);
    return all.empty() ? Ref<Object>() : all.front();
}

/// Children's fingers slip: on a control inside something that drags a tap may wander some way.
float Patience(const Finger& finger)
{
    if (!finger.tapped || finger.tapped->object == finger.follower->object) return 1;
    for (Object* o = finger.hit.Get(); o; o = o->Parent())
        if (auto canvas = o->Get<Canvas>()) return 10 * canvas->PixelsPerUnit();
    return 1;
}

void Hover(Finger& finger, Ref<Object> under)
{
    std::vector<Ref<Object>> now;
    for (Object* o = under.Get(); o; o = o->Parent()) now.push_back(o);
    auto tell = [&](auto& from, auto& others, auto call) {
        for (auto& object : from) {
            if (!object || std::find(others.begin(), others.end(), object) != others.end()) continue;
            for (auto component : std::vector(object->Components()))
                if (component->IsActive())
                    if (auto* handler = dynamic_cast<HandlesHover*>(component.get())) Guard(*component, [&] { (handler->*call)(finger); });
        }
    };
    auto before = std::exchange(finger.hovered, now);
    tell(before, now, &HandlesHover::OnLeave);
    tell(now, before, &HandlesHover::OnEnter);
}

void Press(Finger& finger, Vec3 place)
{
    finger.counts = finger.mayTap = true;
    finger.place = finger.pressedAt = place;
    finger.step = {};
    finger.dragged = {};
    finger.hit = finger.under = Front(place);
    Hover(finger, finger.under);
    if (auto control = HandlerOf<Selectable>(finger.hit)) static_cast<Selectable*>(control.Get())->Select();
    finger.pressed = HandlerOf<HandlesPress>(finger.hit);
    finger.tapped = HandlerOf<HandlesTap>(finger.hit);
    finger.follower = HandlerOf<HandlesDrag>(finger.hit);
    Tell<HandlesPress>(finger.pressed, [&](auto& h) { h.OnPress(finger); });
    Tell<HandlesDrag>(finger.follower, [&](auto& h) { h.OnTouched(finger); });
}

void Move(Finger& finger, Vec3 place)
{
    finger.step = place - finger.place;
    finger.place = place;
    finger.under = Front(place);
    Hover(finger, finger.under);
    if (!finger.counts || !finger.follower) return;
    if (!finger.dragged) {
        if ((place - finger.pressedAt).Length() < Patience(finger)) return;
        finger.dragged = finger.follower->object;
        finger.step = place - finger.pressedAt;     // nothing of a short swipe is lost
        bool elsewhere = finger.pressed && finger.pressed->object != finger.dragged;
        if (elsewhere) Tell<HandlesPress>(std::exchange(finger.pressed, {}), [&](auto& h) { h.OnRelease(finger); });
        if (!finger.tapped || finger.tapped->object != finger.dragged) finger.mayTap = false;
        Tell<HandlesDrag>(finger.follower, [&](auto& h) { h.OnDragBegin(finger); });
    }
    Tell<HandlesDrag>(finger.follower, [&](auto& h) { h.OnDrag(finger); });
}

/// Up, then the tap or the drop, then the end of the drag.
void Release(Finger& finger, Vec3 place)
{
    if (!finger.counts) return;
    if (!(place == finger.place)) Move(finger, place);
    finger.step = {};
    finger.under = Front(place);
    Tell<HandlesPress>(finger.pressed, [&](auto& h) { h.OnRelease(finger); });
    if (finger.mayTap && finger.tapped && HandlerOf<HandlesTap>(finger.under) == finger.tapped)
        Tell<HandlesTap>(finger.tapped, [&](auto& h) { h.OnTap(finger); });
    else if (finger.dragged)
        Tell<HandlesDrop>(HandlerOf<HandlesDrop>(finger.under), [&](auto& h) { h.OnDrop(finger); });
    if (finger.dragged) Tell<HandlesDrag>(finger.follower, [&](auto& h) { h.OnDragEnd(finger); });
    if (finger.finger != 0) Hover(finger, {});      // a mouse stays where it is
    auto hovered = std::move(finger.hovered);
    static_cast<Pointer&>(finger) = {.finger = finger.finger, .place = place};
    finger.hovered = std::move(hovered);
    finger.counts = finger.mayTap = false;
    finger.pressed = finger.tapped = finger.follower = {};
}

void GoTo(Ref<Selectable> next)
{
    if (next && next->IsActive()) next->Select();
}

void Press(const std::string& key)
{
    if (!Pointers::IsEnabled() || !selected || !selected->IsActive()) return;
    auto control = selected;
    bool used = false;
    Guard(*control, [&] { used = control->OnKey(key); });
    if (used || !control) return;
    if (key == "Return" || key == "Keypad Enter" || key == "Space") {
        if (control->interactable) Guard(*control, [&] { control->Submit(); });
    } else if (Selectable::arrowKeys) {
        if (key == "Up") GoTo(control->up);
        if (key == "Down") GoTo(control->down);
        if (key == "Left") GoTo(control->left);
        if (key == "Right") GoTo(control->right);
    }
}

void Handle(const Report& report)
{
    switch (report.kind) {
    case Report::KeyDown: return Press(report.text);
    case Report::KeyUp: return;
    case Report::Type:
        if (Pointers::IsEnabled() && selected && selected->IsActive()) Guard(*selected, [&] { selected->OnType(report.text); });
        return;
    default: break;
    }
    if (!Pointers::IsEnabled()) return;
    if (!Pointers::several && !fingers.empty() && !fingers.contains(report.finger) && std::any_of(fingers.begin(), fingers.end(), [](auto& f) { return f.second.counts; })) return;
    auto& finger = fingers[report.finger];
    finger.finger = report.finger;
    switch (report.kind) {
    case Report::Press: return Press(finger, report.place);
    case Report::Move: return Move(finger, report.place);
    case Report::Release: Release(finger, report.place); if (report.finger != 0) fingers.erase(report.finger); return;
    case Report::Scroll:
        finger.place = report.place, finger.under = Front(report.place);
        return Tell<HandlesScroll>(HandlerOf<HandlesScroll>(finger.under), [&](auto& h) { h.OnScroll(finger, report.notches); });
    default: return;
    }
}

void Note(const Report& report)
{
    auto touch = std::find_if(touches.begin(), touches.end(), [&](auto& t) { return t.finger == report.finger; });
    if (report.kind == Report::Press) {
        if (touch == touches.end()) touches.push_back({report.finger, report.place, true, false});
    } else if (touch != touches.end() && (report.kind == Report::Move || report.kind == Report::Release)) {
        touch->place = report.place;
        touch->ended = touch->ended || report.kind == Report::Release;
    }
    if (report.kind == Report::KeyDown) held.insert(report.text), wentDown.insert(report.text);
    if (report.kind == Report::KeyUp) held.erase(report.text);
}

/// First all is noted, so that code that looks itself agrees with the events; then they go their way.
void Deliver()
{
    std::erase_if(touches, [](auto& t) { return t.ended; });
    for (auto& touch : touches) touch.began = false;
    wentDown.clear();
    auto current = std::exchange(reports, {});
    for (auto& report : current) Note(report);
    for (auto& report : current) Handle(report);
}

const bool joined = (World::input = Deliver, true);

}

void Input::Press(int finger, Vec3 place) { reports.push_back({Report::Press, finger, place, {}, {}}); }
void Input::Move(int finger, Vec3 place) { reports.push_back({Report::Move, finger, place, {}, {}}); }
void Input::Release(int finger, Vec3 place) { reports.push_back({Report::Release, finger, place, {}, {}}); }
void Input::Scroll(Vec3 place, Vec3 notches) { reports.push_back({Report::Scroll, 0, place, notches, {}}); }
void Input::Key(const std::string& name, bool down) { reports.push_back({down ? Report::KeyDown : Report::KeyUp, 0, {}, {}, name}); }
void Input::Type(const std::string& text) { reports.push_back({Report::Type, 0, {}, {}, text}); }
bool Input::IsDown(const std::string& key) { return held.contains(key); }
bool Input::WentDown(const std::string& key) { return wentDown.contains(key); }

void Pointers::Enable(bool on)
{
    if (!std::exchange(enabled, on) || on) return;
    for (auto& [number, finger] : fingers) {        // one of them may just be telling a handler of its tap: it stays, but counts no more
        finger.counts = finger.mayTap = false;
        finger.dragged = {};
        finger.pressed = finger.tapped = finger.follower = {};
    }
}

const std::vector<Pointers::Touch>& Pointers::Touches() { return touches; }

std::vector<Ref<Object>> Pointers::Under(Vec3 pixel)
{
    std::vector<Ref<Object>> found;
    Vec3 point = Camera::ToWorld(pixel);
    DrawingOrder order(Root());
    auto passes = [&](int cut) {
        for (; cut >= 0; cut = order.cuts[size_t(cut)].outer)
            if (!ShowsAt(point, order.cuts[size_t(cut)].toWorld, order.cuts[size_t(cut)].area)) return false;
        return true;
    };
    for (auto sight = order.sights.rbegin(); sight != order.sights.rend(); ++sight)
        if (sight->takesTaps && ShowsAt(point, sight->toWorld, sight->painted->Area()) && passes(sight->cut))
            if (auto& object = sight->painted->object; found.empty() || !(found.back() == object)) found.push_back(object);
    return found;
}

// ---- the selected control

void Selectable::Bind(Binder& b) { b("interactable", interactable)("up", up)("down", down)("left", left)("right", right); }

Ref<Selectable> Selectable::Selected() { return selected; }

void Selectable::Select()
{
    if (selected.Get() == this) return;
    auto before = std::exchange(selected, this);
    if (before) Guard(*before, [&] { before->OnSelect(false); });
    Guard(*this, [this] { OnSelect(true); });
    SelectionChanged.Raise(this);
}

void Selectable::SelectNone()
{
    auto before = std::exchange(selected, {});
    if (before) Guard(*before, [&] { before->OnSelect(false); });
    SelectionChanged.Raise({});
}
