#pragma once
#include "kit/kit.h"

/// A game mode with the usual way out: home behind the curtain, and then the mode goes.
class ModeBase : public Component {
public:
    virtual std::string ModeLocation() const = 0;                   // by which the close bar finds it
    virtual float CloseDelaySeconds() const { return 0.86f; }
    virtual void OnBeforeChangeScreen() {}
    virtual void OnBeforeDestroy() {}
    virtual void DestroyMode() { object->Destroy(); }
    virtual void CloseMode() { Run(CloseScreen()); }

    /// The screen stack runs it when the child leaves, and takes the mode off the stack itself.
    Routine CloseScreen();
};
