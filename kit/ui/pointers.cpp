/*
 * Turns what the device reports into calls on objects. The Input functions only queue reports;
 * Deliver takes the queue once a frame, first notes held keys and touches, then sends keys to the
 * selected control and the rest to the finger concerned. A press fixes which objects hear of the
 * press, the tap and the drag, and these stay until the finger is let go or Pointers are switched
 * off. What lies under a finger is found by going through the drawing order from the front.
 */
#include "kit/ui/pointers.h"
#include "kit/draw/camera.h"
#include "kit/draw/order.h"
#include "kit/scene/tell.h"
#include "kit/ui/canvas.h"
#include <set>

REGISTER(Lock)

Vec3 Pointer::World() const { return Camera::ToWorld(place); }
Vec3 Pointer::In(const Object& object) const { return Camera::ToObject(object, place); }
bool Pointer::IsOn(const Object& object) const { return Camera::Shows(object, place); }

// ---- what the device reports waits here for the next frame

namespace {

struct Report {
    // The order counts: Deliver takes everything from KeyDown on for keys, and Input::Move takes
    // everything up to Release for the way of a finger.
    enum Kind { Press, Move, Release, Vanish, Scroll, KeyDown, KeyUp, Type } kind;
    int finger = 0;
    Vec3 place, notches;
    std::string text;
    bool repeats = false;                           // a key that is still held

    bool IsEnd() const { return kind == Release || kind == Vanish; }
};
std::vector<Report> reports;
std::set<std::string> held, wentDown;
bool hasCome = false;                               // any report, in this frame

struct Finger : Pointer {
    // False for a mouse that only hovers, and for fingers that were down when Pointers were
    // switched off.
    bool counts = false;                            // its press has arrived
    bool mayTap = false;
    Ref<Object> pressed, tapped, follower;          // which handle its press, its tap and its drag
};
// A map leaves its entries where they are while others come and go; handlers are given references
// to them.
std::map<int, Finger> fingers;
// For code that looks itself. An ended touch stays until the next Deliver.
std::vector<Pointers::Touch> touches;
Ref<Selectable> selected;

// ---- who hears of it

/// The nearest object with an active component that handles this kind of event, from an object upwards.
template <class Kind>
Ref<Object> HandlerOf(Ref<Object> from)
{
    // A tap on a text inside a button climbs past the text, which handles none, to the button.
    for (Object* o = from.Get(); o; o = o->Parent())
        for (auto& c : o->Components())
            if (dynamic_cast<Kind*>(c.get()) && c->IsActive()) return o;
    return {};
}

Ref<Object> Front(Vec3 pixel)
{
    auto all = Pointers::Under(pixel);
    return all.empty() ? Ref<Object>() : all.front();
}

void Hover(Finger& finger, Ref<Object> under)
{
    finger.under = under;
    std::vector<Ref<Object>> now;
    // All parents count as hovered too, so a finger going from one child to its neighbour makes
    // only these two leave and enter, and the parent hears nothing.
    for (Object* o = under.Get(); o; o = o->Parent()) now.push_back(o);
    auto before = std::exchange(finger.hovered, now);
    auto isAmong = [](auto& object, auto& all) { return std::find(all.begin(), all.end(), object) != all.end(); };
    for (auto& object : before)
        if (!isAmong(object, now)) Tell<HandlesHover>(object, [&](auto& h) { h.OnLeave(finger); });
    for (auto& object : now)
        if (!isAmong(object, before)) Tell<HandlesHover>(object, [&](auto& h) { h.OnEnter(finger); });
}

// ---- the way of a finger

/// A press selects the control that it hits.
void SelectControl(Ref<Object> hit)
{
    // The nearest active control decides, even if it is locked: then, as with no control at all,
    // the selected one hears of a press elsewhere but stays selected.
    Object* o = hit.Get();
    while (o && !(o->Get<Selectable>() && o->Get<Selectable>()->IsActive())) o = o->Parent();
    if (o && o->Get<Selectable>()->IsUsable()) o->Get<Selectable>()->Select();
    else if (selected) Guard(*selected, [] { selected->OnPressElsewhere(); });
}

void Press(Finger& finger, Vec3 place)
{
    finger.counts = finger.mayTap = true;
    finger.place = finger.pressedAt = place;
    finger.step = {};
    finger.dragged = {};
    finger.hit = Front(place);
    Hover(finger, finger.hit);
    SelectControl(finger.hit);
    // Sought only now, as hovering and selecting may have switched components on or off. The three
    // can differ: in a list that drags, a button takes press and tap, the list the drag.
    finger.pressed = HandlerOf<HandlesPress>(finger.hit);
    finger.tapped = HandlerOf<HandlesTap>(finger.hit);
    finger.follower = HandlerOf<HandlesDrag>(finger.hit);
    Tell<HandlesPress>(finger.pressed, [&](auto& h) { h.OnPress(finger); });
    Tell<HandlesDrag>(finger.follower, [&](auto& h) { h.OnTouched(finger); });
}

/// How far it goes until it drags. Children's fingers slip: on a control inside something that drags they may wander some way.
float Patience(const Finger& finger)
{
    // Only a tap handler below the one that drags earns the longer way: 10 units of the canvas, so
    // 20 pixels at 2 pixels a unit. If one object does both, or nothing taps, a single pixel is
    // enough.
    for (Object* o = finger.hit.Get(); o && o != finger.follower.Get(); o = o->Parent())
        if (o == finger.tapped.Get())
            if (auto canvas = o->Above<Canvas>()) return 10 * canvas->PixelsPerUnit();
    return 1;
}

void Move(Finger& finger, Vec3 place)
{
    finger.step = place - finger.place;
    finger.place = place;
    Hover(finger, Front(place));
    // Without a press it only hovers.
    if (!finger.counts || !finger.follower) return;
    if (!finger.dragged) {
        if ((place - finger.pressedAt).Length() < Patience(finger)) return;
        finger.dragged = finger.follower;
        // Pressed at 100, moved to 106 and then to 114, with a patience of 10: the first step told
        // is 14, not 8.
        finger.step = place - finger.pressedAt;     // nothing of a short swipe is lost
        // The drag takes the finger from whatever was pressed. Emptying pressed here keeps LetGo
        // from telling the release a second time.
        if (!(finger.pressed == finger.dragged)) Tell<HandlesPress>(std::exchange(finger.pressed, {}), [&](auto& h) { h.OnRelease(finger); });
        // An object that handles both still gets its tap after a drag, as an input field does.
        if (!(finger.tapped == finger.dragged)) finger.mayTap = false;
        Tell<HandlesDrag>(finger.follower, [&](auto& h) { h.OnDragBegin(finger); });
    }
    Tell<HandlesDrag>(finger.follower, [&](auto& h) { h.OnDrag(finger); });
}

/// Up, then the tap or the drop, then the end of the drag.
void LetGo(Finger& finger, Ref<Object> under)
{
    if (!finger.counts) return;
    finger.step = {};
    finger.under = under;
    Tell<HandlesPress>(finger.pressed, [&](auto& h) { h.OnRelease(finger); });
    // The finger must go up over the same tap handler that it went down on. A vanished finger
    // comes with nothing under it, so it never taps. A tap that is told leaves no drop.
    if (finger.mayTap && finger.tapped && HandlerOf<HandlesTap>(finger.under) == finger.tapped)
        Tell<HandlesTap>(finger.tapped, [&](auto& h) { h.OnTap(finger); });
    else if (finger.dragged)
        Tell<HandlesDrop>(HandlerOf<HandlesDrop>(finger.under), [&](auto& h) { h.OnDrop(finger); });
    if (finger.dragged) Tell<HandlesDrag>(finger.follower, [&](auto& h) { h.OnDragEnd(finger); });
    // A lifted finger is over nothing any more, but a mouse goes on hovering.
    if (finger.finger != 0) Hover(finger, {});
    // Cleared only after the handlers have run, so that Pointers::Drags still holds in OnDragEnd.
    finger.hit = finger.dragged = finger.pressed = finger.tapped = finger.follower = {};
    finger.counts = finger.mayTap = false;
}

void Release(Finger& finger, Vec3 place)
{
    // The last stretch is told as a move first, so a swipe whose only other report is its release
    // still drags.
    if (finger.counts && !(place == finger.place)) Move(finger, place);
    LetGo(finger, Front(place));
}

// ---- keys

void GoTo(Ref<Selectable> next)
{
    if (next && next->IsActive()) next->Select();
}

void Press(const std::string& key, bool repeats)
{
    if (!selected || !selected->IsActive()) return;
    // A copy, since OnKey may select another control or destroy this one; hence the second look at
    // it below.
    auto control = selected;
    bool used = false;
    Guard(*control, [&] { used = control->OnKey(key); });
    if (used || !control || !Selectable::followsKeys) return;
    if (key == "Up") GoTo(control->up);
    if (key == "Down") GoTo(control->down);
    if (key == "Left") GoTo(control->left);
    if (key == "Right") GoTo(control->right);
    // A held key submits once, while held arrows go on from control to control.
    bool submits = key == "Return" || key == "Keypad Enter" || key == "Space";
    if (submits && !repeats && control->IsUsable()) Guard(*control, [&] { control->Submit(); });
}

// ---- all of it, at the start of a frame

bool IsOneTooMany(int finger)
{
    // With several off, the finger that is down shuts out the reports of the others, even the
    // scrolling of a mouse. A finger whose press was shut out can later only hover.
    return !Pointers::several && std::any_of(fingers.begin(), fingers.end(), [=](auto& f) { return f.first != finger && f.second.counts; });
}

void HandleKeys(const Report& report)
{
    if (report.kind == Report::KeyDown) Press(report.text, report.repeats);
    if (report.kind == Report::Type && selected && selected->IsActive()) Guard(*selected, [&] { selected->OnType(report.text); });
}

void HandleFinger(const Report& report)
{
    if (IsOneTooMany(report.finger)) return;
    auto& finger = fingers[report.finger];
    finger.finger = report.finger;
    if (report.kind == Report::Press) LetGo(finger, {}), Press(finger, report.place);         // in case the end of its last press got lost
    if (report.kind == Report::Move) Move(finger, report.place);
    if (report.kind == Report::Release) Release(finger, report.place);
    if (report.kind == Report::Vanish) LetGo(finger, {});
    // The reference finger is dead after this; the next line leaves for these kinds before it is
    // used again.
    if (report.IsEnd() && report.finger != 0) fingers.erase(report.finger);         // but a mouse stays
    if (report.kind != Report::Scroll) return;
    finger.place = report.place;
    Hover(finger, Front(report.place));
    Tell<HandlesScroll>(HandlerOf<HandlesScroll>(finger.under), [&](auto& h) { h.OnScroll(finger, report.notches); });
}

void Note(Report& report)
{
    // Insert tells whether the key was new. If it was already held, the report is marked as a
    // repeat, which HandleKeys reads later, and WentDown stays false.
    if (report.kind == Report::KeyDown && !(report.repeats = !held.insert(report.text).second)) wentDown.insert(report.text);
    if (report.kind == Report::KeyUp) held.erase(report.text);
    for (auto& touch : touches) {
        if (touch.finger != report.finger || touch.ended) continue;
        if (report.kind == Report::Move || report.IsEnd()) touch.place = report.place;
        // A second press without an end between closes the old touch, and a new one is added
        // below.
        touch.ended = report.IsEnd() || report.kind == Report::Press;
    }
    if (report.kind == Report::Press) touches.push_back({report.finger, report.place, true, false});
}

/// First all is noted, so that code that looks itself agrees with the events; then they go their way.
void Deliver()
{
    // Touches that ended in the last frame go only now, so each end could be seen for a whole
    // frame. One that began and ended between two frames shows both at once.
    std::erase_if(touches, [](auto& t) { return t.ended; });
    for (auto& touch : touches) touch.began = false;
    wentDown.clear();
    // What handlers report during delivery lands in the emptied queue and waits for the next
    // frame.
    auto current = std::exchange(reports, {});
    hasCome = !current.empty();
    for (auto& report : current) Note(report);
    // Asked anew for each report, since a handler may switch Pointers off halfway. Noting above
    // goes on regardless.
    for (auto& report : current)
        if (Pointers::IsEnabled()) report.kind >= Report::KeyDown ? HandleKeys(report) : HandleFinger(report);
}

// Setting this constant when the program starts is what hooks Deliver into the frame.
const bool joined = (World::input = Deliver, true);

}

void Input::Press(int finger, Vec3 place) { reports.push_back({Report::Press, finger, place, {}, {}}); }
void Input::Release(int finger, Vec3 place) { reports.push_back({Report::Release, finger, place, {}, {}}); }
void Input::Scroll(Vec3 place, Vec3 notches) { reports.push_back({Report::Scroll, 0, place, notches, {}}); }
void Input::LetGo()
{
    // Waiting reports are dropped, so a press among them never arrives.
    reports.clear();
    for (auto& touch : touches) reports.push_back({Report::Vanish, touch.finger, touch.place, {}, {}});
    // Key only queues the release; held itself changes in the next Deliver, so going through it
    // here is fine.
    for (auto& key : held) Key(key, false);
}
void Input::Key(const std::string& name, bool down) { reports.push_back({down ? Report::KeyDown : Report::KeyUp, 0, {}, {}, name}); }
void Input::Type(const std::string& text) { reports.push_back({Report::Type, 0, {}, {}, text}); }
bool Input::IsDown(const std::string& key) { return held.contains(key); }
bool Input::WentDown(const std::string& key) { return wentDown.contains(key); }
bool Input::IsAnyDown() { return !held.empty() || std::any_of(touches.begin(), touches.end(), [](auto& t) { return !t.ended; }); }
bool Input::IsInUse() { return hasCome || !reports.empty() || IsAnyDown(); }
bool Input::WentAnyDown() { return !wentDown.empty() || std::any_of(touches.begin(), touches.end(), [](auto& t) { return t.began; }); }

/// Some devices report many moves a frame: the last one tells all.
void Input::Move(int finger, Vec3 place)
{
    // Only the finger's latest report may be overwritten, and only if it is a move. Move, press,
    // move, move thus becomes move, press, move, and the press keeps its place in the order.
    auto last = std::find_if(reports.rbegin(), reports.rend(), [=](auto& r) { return r.kind <= Report::Release && r.finger == finger; });
    if (last != reports.rend() && last->kind == Report::Move) last->place = place;
    else reports.push_back({Report::Move, finger, place, {}, {}});
}

void Pointers::Enable(bool on)
{
    // Goes on only when they were on and are now switched off.
    if (!std::exchange(enabled, on) || on) return;
    for (auto& [number, finger] : fingers) {        // one of them may just be telling a handler of its tap: it stays, but counts no more
        finger.counts = finger.mayTap = false;
        finger.dragged = finger.pressed = finger.tapped = finger.follower = {};
    }
}

bool Pointers::Drags(int finger, const Object& object)
{
    auto found = fingers.find(finger);
    return found != fingers.end() && found->second.dragged.Get() == &object;
}

const std::vector<Pointers::Touch>& Pointers::Touches() { return touches; }

static DrawingOrder& OrderNow()
{
    static DrawingOrder order;                      // keeps its memory
    // Taken anew at every call, so that a hit fits the scene as it stands. The next call
    // overwrites the same order, so the reference must not be kept.
    order.Take(Root());
    return order;
}

/// From the front to the back.
static std::vector<Ref<Object>> Hit(const DrawingOrder& order, Vec3 pixel, size_t atMost)
{
    Vec3 point = Camera::ToWorld(pixel);
    auto shows = [&](const Transform& toWorld, Rect area) { auto at = toWorld.SeenAt(point); return at && area.Contains(*at); };
    // Cuts are chained from the inner to the outer one, and the point must lie within them all; -1
    // ends the chain, or means that there is none.
    auto passes = [&](int cut) {
        for (; cut >= 0; cut = order.cuts[size_t(cut)].outer)
            if (!shows(order.cuts[size_t(cut)].toWorld, order.cuts[size_t(cut)].area)) return false;
        return true;
    };
    std::vector<Ref<Object>> found;
    // The viewport is in fractions of the screen: pixel 480 of 1920 is 0.25.
    if (!Camera::viewport.Contains({pixel.x / Screen::width, pixel.y / Screen::height})) return found;
    // What comes last in the order lies in front. Several drawn components of one object, one
    // after the other, give it only once.
    for (auto sight = order.sights.rbegin(); sight != order.sights.rend() && found.size() < atMost; ++sight)
        if (sight->takesTaps && shows(sight->toWorld, sight->painted->Area()) && passes(sight->cut))
            if (auto& object = sight->painted->object; found.empty() || !(found.back() == object)) found.push_back(object);
    return found;
}

std::vector<Ref<Object>> Pointers::Under(Vec3 pixel) { return Hit(OrderNow(), pixel, size_t(-1)); }

std::vector<Ref<Object>> Pointers::Fronts(const std::vector<Vec3>& pixels)
{
    // One order serves all the pixels, which spares taking it again for each.
    auto& order = OrderNow();
    std::vector<Ref<Object>> fronts;
    for (auto& pixel : pixels) {
        auto hit = Hit(order, pixel, 1);
        fronts.push_back(hit.empty() ? Ref<Object>() : hit.front());
    }
    return fronts;
}

// ---- the selected control

void Selectable::Bind(Binder& b) { b("interactable", interactable)("up", up)("down", down)("left", left)("right", right); }

bool Selectable::IsUsable() const
{
    // A Lock anywhere above locks all the controls below it, and one on the object itself does
    // too.
    for (auto* o = object.Get(); o; o = o->Parent())
        if (auto lock = o->Get<Lock>(); lock && lock->IsEnabled()) return false;
    return interactable;
}

Ref<Selectable> Selectable::Selected() { return selected; }

void Selectable::Select()
{
    if (selected.Get() == this) return;
    // Selected is changed first, so that both handlers see the new one. The old one must hear
    // before the new: a field losing the selection stops the text input, which would otherwise end
    // what the next field has just begun.
    auto before = std::exchange(selected, this);
    if (before) Guard(*before, [&] { before->OnSelect(false); });
    Guard(*this, [this] { OnSelect(true); });
    SelectionChanged.Raise(this);
}
