#pragma once
#include "kit/scene/component.h"

/// A state machine that moves properties of its object and those below.
class Animator : public Component {
public:
    std::string lastTrigger;
    void Fire(std::string trigger) { lastTrigger = std::move(trigger); }
};
