#include "kit/draw/order.h"
#include "kit/kit.h"

void Painted::Bind(Binder& b) { b("color", color)("takesTaps", takesTaps); }

void Painted::Appear(DrawingOrder& order) { order.Add(*this); }

Rect Painted::Area() const
{
    Vec3 size = object->FullSize();
    return {-object->pivot.x * size.x, -object->pivot.y * size.y, size.x, size.y};
}

Motion Fade(Ref<Painted> painted, float alpha, Pace pace) { return Approach(painted, "fade", painted->color.a, alpha, pace); }
