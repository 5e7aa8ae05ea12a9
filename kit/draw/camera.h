#pragma once
#include "kit/scene/component.h"

/// What of the world the screen shows: 10 units in height unless its size is changed.
class Camera : public Component {
public:
    static inline Rect viewport{0, 0, 1, 1};        // the part of the screen that it fills, in fractions; the rest stays dark
    float size = 5;                                 // half the height that it sees

    static float PixelsPerUnit();
    static Vec3 ToScreen(Vec3 place);               // pixels, y from below
    static Vec3 ToWorld(Vec3 pixel);

    void Bind(Binder& b) override;

private:
    void AtCreation() override { if (!main) main = this; }
    static inline Ref<Camera> main;
};
