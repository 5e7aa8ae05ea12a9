#include "kit/draw/camera.h"
#include "kit/kit.h"

REGISTER(Camera)
REGISTER(InView)

void Camera::Bind(Binder& b) { b("size", size); }

static Vec3 Middle()
{
    auto& view = Camera::viewport;
    return {(view.x + view.width / 2) * Screen::width, (view.y + view.height / 2) * Screen::height};
}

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

void InView::Bind(Binder& b) { b("enter", enter)("leave", leave); }

bool InView::IsVisible() const
{
    Vec3 size = object->FullSize(), low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    auto toWorld = object->ToWorld();
    for (Vec3 corner : {Vec3{0, 0}, Vec3{1, 0}, Vec3{1, 1}, Vec3{0, 1}}) {
        Vec3 at = Camera::ToScreen(toWorld * ((corner - object->pivot) * size));
        low = {std::min(low.x, at.x), std::min(low.y, at.y)}, high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    }
    auto& view = Camera::viewport;
    return high.x > view.x * Screen::width && low.x < (view.x + view.width) * Screen::width
        && high.y > view.y * Screen::height && low.y < (view.y + view.height) * Screen::height;
}

void InView::See(bool isVisible)
{
    if (std::exchange(seen, isVisible) == isVisible) return;
    if (auto& handler = seen ? enter : leave; !handler.empty()) CallHandler(*object, handler);
}
