#pragma once
#include "kit/kit.h"

/// Behind the numbers that are written. On a Halloween evening the garden gives way to the moon.
class HalloweenTracingSkin : public Component {
    void Bind(Binder& b) override { b("garden", garden); }
    void WhenEnabled() override;
    void WhenDisabled() override;

    Ref<Object> garden, backdrop;
};
