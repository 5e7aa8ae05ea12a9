#pragma once
#include "kit/files/pack.h"
#include "kit/ui/painted.h"

/// Cuts off what lies outside: a rectangle, or the shape of a picture on it.
struct Cut {
    Transform toWorld;
    Rect area;
    Sprite shape;                                   // none: the rectangle alone
    int outer = -1;                                 // the cut in which this one lies
};

/// Something that shows, and how.
struct Sight {
    Painted* painted;
    Transform toWorld;
    float alpha;                                    // that of its object and all above
    int cut;                                        // in DrawingOrder::cuts; -1 is none
    int layer, number;
    size_t place;                                   // in the tree's order
    bool takesTaps;
    size_t firstEffect, effects;                    // in DrawingOrder::effects
};

/// All that shows below an object, from back to front. Made up when asked for, with or without a window.
class DrawingOrder {
public:
    DrawingOrder() = default;
    explicit DrawingOrder(Object& tree) { Take(tree); }
    void Take(Object& tree);                        // anew, in the memory that it has

    std::vector<Sight> sights;
    std::vector<Cut> cuts;
    std::vector<MeshEffect*> effects;

    // What components add to it in Appear:
    void Add(Painted& painted);
    void Add(MeshEffect& effect) { effects.push_back(&effect); }
    void CutBelow(Rect area, Sprite shape);         // all children of the object being asked
    void PutOnLayer(int layer, int number);         // the object and all below
    void LetTapsThrough();                          // the same

private:
    struct Place { Transform toWorld; Vec3 size; float alpha = 1; int cut = -1, layer = 0, number = 0; bool takesTaps = true; };
    void Visit(Object& object, const Place& parent);
    Place here;
    int cutBelow = -1;
    size_t firstOfObject = 0;
};

enum class LayerName { Default, UI, NewCC, Loading };
constexpr auto Names(LayerName) { return std::array{"Default", "UI", "NewCC", "Loading"}; }

/// Lifts its object with all below out of the tree's order: drawn by layer, then by number. Switched off it has no effect.
class Layer : public Component {
public:
    LayerName layer = LayerName::Default;
    int number = 0;

    void Bind(Binder& b) override { b("layer", layer)("number", number); }
    void Appear(DrawingOrder& order) override { order.PutOnLayer(int(layer), number); }
};

/// Puts an object with all below it on one layer, also what had another.
void SetLayerRecursively(Object& object, LayerName layer);

/// Shows of the children only what lies within the object's rectangle, or within the shape of a picture on it.
class Mask : public Component {
public:
    Sprite shape;
    std::array<float, 4> padding{};                 // left, bottom, right, top: the rectangle is so much smaller

    void Bind(Binder& b) override { b("shape", shape)("padding", padding); }
    void Appear(DrawingOrder& order) override;
};

/// Taps go through its object and all below, as if it were not there.
class LetsTapsThrough : public Component {
public:
    void Appear(DrawingOrder& order) override { order.LetTapsThrough(); }
};
