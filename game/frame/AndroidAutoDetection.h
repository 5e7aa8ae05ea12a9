#pragma once
#include "kit/kit.h"

/// Looks once whether the game runs on the display of a car. There, nothing leads out of the game or to the parents' area.
class AndroidAutoDetection : public Component {
public:
    static bool IsCarDisplay() { return isCarDisplay; }

private:
    void AtFirstFrame() override;

    static inline bool isCarDisplay = false;
};
