/*
 * Converts between world units and screen pixels for the main camera, and tells by handlers when
 * an object enters or leaves its view. Everything rests on Middle and PixelsPerUnit; only the
 * camera's position and size count, not its turn or scale.
 */
#include "kit/draw/camera.h"
#include "kit/kit.h"

REGISTER(Camera)
REGISTER(InView)

void Camera::Bind(Binder& b) { b("size", size); }

static Vec3 Middle() { return Camera::viewport.Middle() * Vec3{float(Screen::width), float(Screen::height)}; }

// With the full viewport on a screen 1000 pixels high and size 5, a unit takes 1000 / 10 = 100
// pixels. Without a camera 5 is assumed.
float Camera::PixelsPerUnit() { return viewport.height * Screen::height / (2 * (main ? main->size : 5)); }

Vec3 Camera::ToScreen(Vec3 place)
{
    Vec3 seen = main ? place - main->object->WorldPosition() : place;
    return Middle() + Vec3{seen.x, seen.y} * PixelsPerUnit();
}

Vec3 Camera::ToWorld(Vec3 pixel)
{
    Vec3 place = (pixel - Middle()) * (1 / PixelsPerUnit());
    if (main) place = place + main->object->WorldPosition();
    return {place.x, place.y};
}

// A pixel that meets no point of the object's plane gives the default Vec3, so use Shows to tell a
// miss.
Vec3 Camera::ToObject(const Object& object, Vec3 pixel) { return object.ToWorld().SeenAt(ToWorld(pixel)).value_or(Vec3()); }

bool Camera::Shows(const Object& object, Vec3 pixel)
{
    auto point = object.ToWorld().SeenAt(ToWorld(pixel));
    return point && object.Area().Contains(*point);
}

Rect Camera::AreaOf(const Object& object)
{
    Vec3 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    for (Vec3 corner : object.Corners()) {
        Vec3 at = ToScreen(corner);
        low = {std::min(low.x, at.x), std::min(low.y, at.y)}, high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

void InView::Bind(Binder& b) { b("enter", enter)("leave", leave); }

bool InView::IsVisible() const
{
    auto area = Camera::AreaOf(*object);
    auto& view = Camera::viewport;
    return area.x + area.width > view.x * Screen::width && area.x < (view.x + view.width) * Screen::width
        && area.y + area.height > view.y * Screen::height && area.y < (view.y + view.height) * Screen::height;
}

void InView::See(bool isVisible)
{
    // The state changes before the handler runs, so a handler that disables this component still
    // gets its "leave" call.
    if (std::exchange(seen, isVisible) == isVisible) return;
    CallHandler(*this, seen ? enter : leave);
}
