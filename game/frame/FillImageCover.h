#pragma once
#include "kit/kit.h"

/// A background that covers the whole canvas, and a panel that sinks on wide screens.
class FillImageCover : public Component {
    void Bind(Binder& b) override;
    void AtCreation() override { BeforeDrawing(); }         // or what lies behind flashes up for a frame
    void BeforeDrawing() override;

    Ref<Object> bottomPanelRect;                            // there may be none
    float aspectStart = 1.775f, aspectEnd = 2.2f;           // between these the panel moves
    float maxNegativeYOffset = -180;                        // all the way
};
