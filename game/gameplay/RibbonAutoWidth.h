#pragma once
#include "kit/kit.h"

/// A ribbon as wide as its words. Where that is too wide the words become smaller.
class RibbonAutoWidth : public Component {
    void Bind(Binder& b) override { b("rows", rows)("minWidth", minWidth)("maxWidth", maxWidth)("padding", padding); }
    void BeforeDrawing() override;

    std::vector<Ref<Object>> rows;                          // the first one that shows counts
    float minWidth = 342, maxWidth = 760, padding = 96;
};
