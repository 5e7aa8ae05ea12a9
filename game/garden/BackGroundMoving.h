#pragma once
#include "kit/kit.h"

/// The meadow behind Pombo's room: wider than the screen, with five strips on which everything stands.
class BackGroundMoving : public Component {
public:
    static inline Ref<BackGroundMoving> Instance;

private:
    void AtCreation() override { Instance = this; }
};
