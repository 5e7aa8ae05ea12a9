/*
 * Walks the object tree once and lists what shows, then sorts it by layer, number and place in the
 * tree. Visit works out an object's place from its parent's, lets its enabled components add to
 * the list through Appear, then goes on to the children. While they do so, the members here,
 * cutBelow and firstOfObject describe the object being visited.
 */
#include "kit/draw/order.h"
#include "kit/kit.h"

REGISTER(Layer)
REGISTER(Mask)
REGISTER(LetsTapsThrough)

void SetLayerRecursively(Object& object, LayerName layer)
{
    if (!object.Get<Layer>()) object.Add<Layer>();
    for (auto& own : object.FindAll<Layer>(Among::All)) own->layer = layer;
}

void DrawingOrder::Take(Object& tree)
{
    sights.clear(), cuts.clear(), effects.clear();
    Place parent;
    if (tree.Parent()) parent = {tree.Parent()->ToWorld(), tree.Parent()->FullSize(), tree.Parent()->VisibleAlpha()};
    if (tree.IsActive()) Visit(tree, parent);
    auto isBefore = [](auto& a, auto& b) { return std::tie(a.layer, a.number, a.place) < std::tie(b.layer, b.number, b.place); };
    // The place is different for each sight, so equals in layer and number keep the tree's order.
    if (!std::is_sorted(sights.begin(), sights.end(), isBefore)) std::sort(sights.begin(), sights.end(), isBefore);
}

/// Goes down the tree once, so that nobody has to ask his parents for place and size.
void DrawingOrder::Visit(Object& object, const Place& parent)
{
    here = parent;
    Vec3 within = object.Parent()
        ? (object.anchor.min + (object.anchor.max - object.anchor.min) * object.pivot - object.Parent()->pivot) * parent.size : Vec3();
    here.toWorld = parent.toWorld * object.From(within);
    // Anchors from 0 to 1 stretch with the parent: at a parent's width of 200, a size of -20 gives
    // 180.
    here.size = object.size + (object.Parent() ? (object.anchor.max - object.anchor.min) * parent.size : Vec3());
    here.alpha *= object.alpha;
    cutBelow = here.cut;
    firstOfObject = sights.size();
    size_t firstEffect = effects.size();
    for (auto& component : object.Components())
        if (component->IsEnabled()) component->Appear(*this);
    // Done after all components have appeared, so an effect also reaches sights that were added
    // before it.
    for (size_t i = firstOfObject; i < sights.size(); ++i) sights[i].firstEffect = firstEffect, sights[i].effects = effects.size() - firstEffect;

    // A copy is needed, as each child's visit overwrites here. Only now does a new cut apply, so a
    // mask does not cut its own object.
    Place below = here;
    below.cut = cutBelow;
    for (auto& child : object.Children())
        if (child->IsShown()) Visit(*child, below);
}

void DrawingOrder::Add(Painted& painted)
{
    sights.push_back({&painted, here.toWorld, here.alpha, here.cut, here.layer, here.number, sights.size(),
        here.takesTaps && painted.takesTaps, 0, 0});
}

void DrawingOrder::CutBelow(Rect area, Sprite shape)
{
    cuts.push_back({here.toWorld, area, std::move(shape), here.cut});
    cutBelow = int(cuts.size()) - 1;
}

void DrawingOrder::PutOnLayer(int layer, int number)
{
    here.layer = layer, here.number = number;
    // Sights added before the Layer had its turn are changed too, so the order of components does
    // not matter.
    for (size_t i = firstOfObject; i < sights.size(); ++i) sights[i].layer = layer, sights[i].number = number;
}

void DrawingOrder::LetTapsThrough()
{
    here.takesTaps = false;
    for (size_t i = firstOfObject; i < sights.size(); ++i) sights[i].takesTaps = false;
}

void MeshEffect::Appear(DrawingOrder& order) { order.Add(*this); }

void Mask::Appear(DrawingOrder& order)
{
    auto [x, y, width, height] = object->Area();
    auto [left, bottom, right, top] = padding;
    order.CutBelow({x + left, y + bottom, width - left - right, height - bottom - top}, shape);
}
