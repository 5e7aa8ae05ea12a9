#pragma once
#include "kit/kit.h"
#include "kit/ui/pointers.h"

/// On the home: when somebody was last busy there, by finger or by key. After ten quiet seconds it counts anew.
class PomboAndFriendsAutoSliding : public Known<PomboAndFriendsAutoSliding> {
public:
    double lastActivityTime = 0;

private:
    void WhenEnabled() override { lastActivityTime = Clock::Now(); }
    void EachFrame() override { if (!Pointers::Touches().empty() || Clock::Now() - lastActivityTime >= 10) lastActivityTime = Clock::Now(); }
};
