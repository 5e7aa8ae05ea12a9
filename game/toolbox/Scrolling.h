#pragma once
#include "kit/ui/arrange.h"
#include "kit/ui/scroll.h"

// For templates: lists, and strips within them.

/// Scrolls one way only, and leaves a drag the other way to all that scrolls above it.
class ScrollHandler : public ScrollView {
    void OnTouched(Pointer& finger) override;
    void OnDragBegin(Pointer& finger) override;
    void OnDrag(Pointer& finger) override;
    void OnDragEnd(Pointer& finger) override;
    void DoForParents(Pointer& finger, void (HandlesDrag::*phase)(Pointer&));

    bool routeToParent = false;
};

/// Lets a wheel move the list beside it by as much as everywhere.
class ChangeScrollSpeed : public Component {
    void AtFirstFrame() override;
};

/// Measures its content anew a moment after it showed, when texts have found their size.
class EnableContentSize : public Component {
    void Bind(Binder& b) override { b("thiscontent", thiscontent)("delay", delay); }
    void WhenEnabled() override;

    Ref<ContentFitter> thiscontent;
    float delay = 0.5f;
};
