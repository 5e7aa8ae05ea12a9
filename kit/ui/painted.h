#pragma once
#include "kit/time/motions.h"

class Painter;
struct MeshBuilder;

/// Anything that is drawn: pictures, texts, figures, effects. Its alpha is its own; that of its object holds for all below too.
class Painted : public Component {
public:
    Color color;
    bool takesTaps = true;                          // whether a finger can hit it; also when fully transparent

    /// Called in each frame that may be drawn, so keep what is dear to compute. Only what has changed is drawn anew.
    virtual void Paint(Painter&) {}
    /// The rectangle it covers, from the object's pivot.
    virtual Rect Area() const;

    void Bind(Binder& b) override;
    void Appear(DrawingOrder& order) override;
};
Motion Fade(Ref<Painted> painted, float alpha, Pace pace = 1);

/// Changes the triangles of the picture or text beside it before they are drawn. It is asked in each frame that may be drawn.
class MeshEffect : public Component {
public:
    virtual void Change(MeshBuilder& mesh) = 0;
    void Appear(DrawingOrder& order) override;
};
