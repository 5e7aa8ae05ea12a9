#pragma once
#include "Actor.h"
#include "kit/ui/canvas.h"
#include "kit/ui/pointers.h"

/// A canvas where a unit is a pixel.
struct Touching {
    Play play;
    Object& canvas = play.scene.AddChild("Canvas");
    Touching() { Screen::Resize(1136, 640), Pointers::Enable(true), canvas.Add<Canvas>(); }
    ~Touching() { Screen::Resize(1280, 720), Pointers::Enable(true); }

    template <class T> T& Add(Object& parent, std::string name, Vec3 place, Vec3 size)
    {
        auto& object = parent.AddChild(std::move(name));
        object.position = place, object.size = size;
        object.Add<Image>();
        auto& component = object.Add<T>();
        play.Frames(1);
        Actor::Heard();
        return component;
    }
    static Vec3 At(float x, float y) { return {568 + x, 320 + y}; }
    void Press(Vec3 at) { Input::Press(1, at), play.Frames(1); }
    void Move(Vec3 at) { Input::Move(1, at), play.Frames(1); }
    void Release(Vec3 at) { Input::Release(1, at), play.Frames(1); }
};
