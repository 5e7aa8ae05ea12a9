/*
 * Supplies what drawn components share: their attributes, a place in the drawing order, the
 * object's rectangle, and a fade from the present alpha.
 */
#include "kit/draw/order.h"
#include "kit/kit.h"

void Painted::Bind(Binder& b) { b("color", color)("takesTaps", takesTaps); }

void Painted::Appear(DrawingOrder& order) { order.Add(*this); }

Rect Painted::Area() const { return object->Area(); }

Motion Fade(Ref<Painted> painted, float alpha, Pace pace) { return Approach(painted, "fade", painted->color.a, alpha, pace); }
