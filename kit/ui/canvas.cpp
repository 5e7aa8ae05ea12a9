/*
 * Fits the canvas to the view: Fit divides the view's pixels by PixelsPerUnit to get the size,
 * then scales the object to what the camera shows.
 */
#include "kit/ui/canvas.h"
#include "kit/draw/camera.h"
#include "kit/kit.h"

REGISTER(Canvas)

void Canvas::WhenEnabled()
{
    Listen(Screen::Resized, [this] { Fit(); });
    Fit();
}

void Canvas::SetHeight(float units)
{
    if (std::exchange(height, units) != units) Fit();
}

void Canvas::SetMatch(float toHeight)
{
    if (std::exchange(match, toHeight) != toHeight) Fit();
}

float Canvas::PixelsPerUnit() const
{
    auto& view = Camera::viewport;
    // A geometric mean weighted by match: with 2 pixels per unit by width and 4 by height, 0.5
    // gives about 2.83.
    return std::pow(view.width * Screen::width / width, 1 - match) * std::pow(view.height * Screen::height / height, match);
}

Object& Canvas::ScreenOf(Object& part)
{
    Object* screen = &part;
    while (screen->Parent() && !screen->Parent()->Get<Canvas>()) screen = screen->Parent();
    return *screen;
}

void Canvas::Fit()
{
    auto& view = Camera::viewport;
    float pixels = PixelsPerUnit();
    object->anchor = {};
    object->size = {view.width * Screen::width / pixels, view.height * Screen::height / pixels};
    // Dividing by the parent's world scale keeps a canvas within another from being scaled twice.
    object->scale = Vec3{1, 1, 1} * (pixels / Camera::PixelsPerUnit() / object->Parent()->ToWorld().Scale().x);
}
