#pragma once
#include "kit/draw/painter.h"
#include "kit/kit.h"

// What moves a picture of the sea. Each of these stands on an object of a template; `sea` is the rectangle whose units count, and
// whose lower edge is the ground.

/// Two waves that run to the left; nothing is ever lifted by more than 2.6 units.
struct SeaSwell {
    static float Height(float x, float time);
    static float Slope(float x, float time);
};

/// Bends the picture beside it along the swell. Up to `fullBelow` it follows wholly, from `horizon` on it stays.
class SeaSurfaceWave : public MeshEffect {
public:
    Ref<Object> sea;
    float horizon = 388, fullBelow = 356, columnWidth = 16;

    void Change(MeshBuilder& mesh) override;

private:
    void Bind(Binder& b) override { b("sea", sea)("horizon", horizon)("fullBelow", fullBelow)("columnWidth", columnWidth); }
};

/// Rides the swell: bobs and rolls with it, on top of all other motion.
class SeaRide : public Component {
    void Bind(Binder& b) override { b("sea", sea)("probe", probe)("bobScale", bobScale)("rollScale", rollScale); }
    void BeforeDrawing() override;
    void WhenDisabled() override { Apply(0, 0); }
    void Apply(float lift, float roll);

    Ref<Object> sea, probe;                                 // probe: whose place on the swell counts; none: its own
    float bobScale = 1, rollScale = 0.5f;
    float lastY = 0, lastRoll = 0;
};

/// Bobs, stretches and rolls at a beat of its own, on top of all other motion.
class WaterWobble : public Component {
    void Bind(Binder& b) override { b("bob", bob)("period", period)("phase", phase)("stretchY", stretchY)("stretchX", stretchX)("roll", roll); }
    void BeforeDrawing() override;
    void WhenDisabled() override { Apply(0, 1, 1, 0); }
    void Apply(float lift, float wide, float high, float turn);

    float bob = 2.5f, period = 2.6f, phase = 0, stretchY = 0.12f, stretchX = 0, roll = 0;
    float lastY = 0, lastSx = 1, lastSy = 1, lastRoll = 0;
};

/// A plant in the current. Each has a beat of its own.
class SeaPlantSway : public Component {
    void Bind(Binder& b) override { b("degrees", degrees)("period", period); }
    void WhenEnabled() override;
    void EachFrame() override;

    float degrees = 2.5f, period = 3.2f;
    float phase = 0, speed = 1;
};

/// The deeper something below it lies, the bluer it is.
class UnderwaterLook : public Component {
public:
    Ref<Object> sea;
    Color TintAt(Vec3 world) const;

private:
    void Bind(Binder& b) override { b("sea", sea)("surface", surface)("floor", floor)("shallow", shallow)("deep", deep)("edge", edge); }
    void BeforeDrawing() override;

    float surface = 341, floor = 60, edge = 30;             // above the ground
    Color shallow{0.93f, 0.98f, 1}, deep{0.74f, 0.86f, 1};
};

class UnderwaterTint : public Component {
public:
    Ref<UnderwaterLook> look;

private:
    void AtFirstFrame() override;
    void BeforeDrawing() override;

    std::vector<std::pair<Ref<Image>, Color>> parts;        // and their own colours
};
