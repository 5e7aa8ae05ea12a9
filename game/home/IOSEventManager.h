#pragma once
#include "kit/kit.h"

/// Links in letters and on web pages lead straight into a game: "...?event=fishingmode" presses its tile. They wait until the
/// home rests, and never interrupt what a child plays.
class IOSEventManager : public Singleton<IOSEventManager> {
public:
    void onDeepLinkActivated(const std::string& link);

private:
    void WhenEnabled() override;
    Routine IOSEventAction();

    std::string myEventName;                                // the last one that has not been followed yet
    bool isWaitingToAct = false;
};
