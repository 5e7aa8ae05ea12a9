#pragma once
#include "kit/ui/painted.h"

/// A line through points, counted from the object's pivot. Its corners and ends are round.
class Line : public Painted {
public:
    std::vector<Vec3> points;
    float width = 10;

    Line() { takesTaps = false; }
    void Bind(Binder& b) override { Painted::Bind(b), b("points", points)("width", width); }
    void Paint(Painter& painter) override;
};
