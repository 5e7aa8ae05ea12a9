#pragma once
#include "kit/kit.h"

/// Slides a window in from the right over a backdrop that darkens, and out again.
class WindowTransition : public Component {
public:
    void OnWindowSpawn();
    void OnWindowDespawn();

private:
    void Bind(Binder& b) override;
    void Leave();

    Ref<Object> WindowContent;
    Ref<Image> imgBlackBG;                                  // there may be none
    bool doAnimateOnSpawn = true, doAnimateOnDespawn = false;
    bool doShowOpacityOnSpawn = true, doShowOpacityOnDespawn = true;
    bool RemoveOnDespawn = true;                            // else the screen is only hidden
};

/// White grows out of a button over everything. Behind it one scene takes the place of another, and then it fades away.
Routine ThroughWhite(Ref<Object> button, Callback<void()> change);
