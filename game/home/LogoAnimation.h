#pragma once
#include "kit/kit.h"

/// The game's name over the home. It drops in when the game starts, not each time the home comes back.
class LogoAnimation : public Component {
    void WhenEnabled() override;
    Routine DropIn();

    bool justCreated = true;
};
