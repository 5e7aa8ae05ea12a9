#pragma once
#include "kit/kit.h"

/// What stands at the root of every game. Its story begins with co_await LeavesPart(); at the end of an item it calls
/// CloseAnim's OfferNext, and goes on in OnNextButtonClick. Left, it brings the home back behind the curtain, and goes.
/// By which names the house knows it stands in its GameRow.
class ModeBase : public Component {
public:
    virtual std::string ModeLocation() const;

    /// The child pressed Next. The bar runs it, and it ends with the bar.
    virtual Routine OnNextButtonClick() { co_return; }
    /// The same for Retry, where the game has offered it.
    virtual Routine OnRetryButtonClick() { co_return; }

    virtual float CloseDelaySeconds() const { return 0.86f; }
    virtual void OnBeforeChangeScreen() {}
    virtual void OnBeforeDestroy() {}
    virtual void DestroyMode() { object->Destroy(); }
    virtual void EnableGamePlayClose();                             // whoever opens the game gives it the bar
    virtual void CloseMode();                                       // by itself, as the bar does it

    /// Ends all that the game has under way, and goes home. The screen stack runs it, and takes the mode off the stack itself.
    Routine CloseScreen();

protected:
    /// Where nothing is seen that reaches so far up, or down. High screens show more than others.
    float Below(float reach) const { return -Above(reach); }
    float Above(float reach) const { return object->FullSize().y / 2 + reach; }
};
