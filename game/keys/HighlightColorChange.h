#pragma once
#include "kit/kit.h"

/// The frame of the keys takes a colour that can be seen on the screen it shows on.
class HighlightColorChange : public Component {
    void Bind(Binder& b) override;
    void WhenEnabled() override;
    void OnScreenStatusUpdatedEventFire(const std::string& screenName);

    Color HomeColor, defaultColor;                          // on the meadow, and on all else
};
