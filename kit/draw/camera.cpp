#include "kit/draw/camera.h"
#include "kit/kit.h"

REGISTER(Camera)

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
