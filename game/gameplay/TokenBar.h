#pragma once
#include "kit/kit.h"

/// The number that is practised while Pombo is on his way: it shows itself, is spoken, and flies to the bar at the top. There
/// it waits for its tokens, and each one that is caught fills the bar a little.
class TokenBar : public Component {
public:
    Event<int> Filled;                                      // so many tokens have arrived

    void Begin(int tokens);                                 // empty, for so many
    Routine characterAnimationAtStart();
    float SayNumber();                                      // answers in how many seconds it will have been said
    float TakeTurn(float seconds);                          // nobody is cut short: who wants to speak so long waits for so many
    void AnimateObjectToFillBar(Object& seen);              // what is seen of a token flies there
    void Fill();                                            // a token that was not seen to fly arrives after a second, too
    int Caught() const { return collectCount; }
    void Show(bool on = true) { bar->Show(on); }
    void Hide() { Show(false); }

private:
    void Bind(Binder& b) override;
    void ShowNumber(float alpha);

    Ref<Object> bar, blueButton, numberGenerateParticle;
    Ref<Object> spawnParticle;                              // a burst where a token was: it belongs to the world
    Ref<Image> fillBar;
    Ref<Text> txt_number, numberBarPosition;
    Clip numberTouch, numberTransition, numberBar;
    int winCount = 1, collectCount = 0;
    double numberStarts = 0, spokenUntil = 0;
};
