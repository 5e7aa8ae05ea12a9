#pragma once
#include "game/gameplay/HelpingHand.h"

/// What ends a long way through a game: a scene over all of it, which brings Next itself. It lies hidden in the game's template:
///     <object name="GoodJob" template="UIPrefeb/Mode/GoodJob" shown="false"/>
class Finale : public Component {
public:
    /// At the end of an item. When it is time the scene begins, once a visit; else the plain Next button comes.
    void OfferNext(bool isTime);
    /// The game goes on.
    void Leave();

protected:
    void Bind(Binder& b) override { b("hand", hand); }
    void AtFirstFrame() override;
    virtual Routine Story() = 0;
    /// What is told here ends when the game is left.
    Ref<Running> Tell(Routine part);

    Ref<HelpingHand> hand;
    Ref<Running> story;

private:
    bool wasShown = false;
};
