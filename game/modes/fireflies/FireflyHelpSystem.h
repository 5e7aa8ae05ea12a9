#pragma once
#include "game/gameplay/HelpingHand.h"

class FireflyJarCountingController;

/// Watches for a child who does not know what to do. A hand carries a firefly to the open jar: once on each device before the first
/// one is taken, and after a quarter of a minute without a touch.
class FireflyHelpSystem : public Component {
public:
    void NotifyGameplayReady();                             // a night begins
    void OnUserInteraction();
    void StopHelp();
    void StartHelp();
    /// Not at every try.
    bool TryRepeatedFullJarHint();

private:
    void Bind(Binder& b) override { b("hand", hand); }
    void AtCreation() override;
    Routine FirstTime();

    Ref<FireflyJarCountingController> game;
    Ref<HelpingHand> hand;
    double lastFullJarHint = 0;
};
