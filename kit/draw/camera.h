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
    /// What of an object's own space is seen at a pixel; also on a board that turns.
    static Vec3 ToObject(const Object& object, Vec3 pixel);
    static bool Shows(const Object& object, Vec3 pixel);
    /// The rectangle around an object on the screen, in pixels from below.
    static Rect AreaOf(const Object& object);

    void Bind(Binder& b) override;

private:
    void AtCreation() override { if (!main) main = this; }
    static inline Ref<Camera> main;
};

/// Says when its object's rectangle comes into the camera's view and when it has left it, by handlers as buttons call them:
///     <InView enter="OnSeen" leave="OnUnseen"/>
class InView : public Component {
public:
    std::string enter, leave;

    void Bind(Binder& b) override;
    void BeforeDrawing() override { See(IsVisible()); }
    bool IsVisible() const;

private:
    void WhenDisabled() override { See(false); }
    void See(bool isVisible);
    bool seen = false;
};
