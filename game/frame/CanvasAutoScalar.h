#pragma once
#include "kit/kit.h"

/// Chooses how many units high the canvas is, so that its 1136 units of width fit the screen. A game drawn for one height has a
/// canvas of its own, and what lies beside it keeps its size.
class CanvasAutoScalar : public Component {
    void Bind(Binder& b) override { b("loadingScene", loadingScene); }
    void AtFirstFrame() override { UpdateCanvasScale(); }
    void EachFrame() override { UpdateCanvasScale(); }
    void UpdateCanvasScale();

    bool loadingScene = false;                              // there a split screen counts as a whole one
};

/// The canvas height for a screen of this ratio. A screen narrower than `narrowest` is letterboxed.
float CanvasHeight(float ratio, float narrowest, bool fixedWhenNarrow);
