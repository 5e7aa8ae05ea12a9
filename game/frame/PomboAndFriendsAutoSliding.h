#pragma once
#include "kit/kit.h"
#include "kit/ui/pointers.h"

/// On the home: when somebody was last busy there, by finger or by key. After ten quiet seconds it counts anew.
class PomboAndFriendsAutoSliding : public Component {
public:
    static inline Ref<PomboAndFriendsAutoSliding> Instance;
    double lastActivityTime = 0;

private:
    void AtCreation() override { if (!Instance) Instance = this; }
    void WhenEnabled() override { lastActivityTime = Clock::Now(); }
    void EachFrame() override { if (!Pointers::Touches().empty() || Clock::Now() - lastActivityTime >= 10) lastActivityTime = Clock::Now(); }
};
