#pragma once
#include "kit/kit.h"
#include "kit/ui/image.h"
#include "kit/text/text.h"

/// Lays out the track for each ride: five of the stunts, and the tokens. What is collected flies to the bar and fills it.
class SpawnManager : public Component {
    void Bind(Binder& b) override;
    void WhenEnabled() override;

    void ResetVariables();
    void ShuffleStuntsAndAssign();
    void ShowTokens();
    void AnimateObjectToFillBar(Ref<Object> seen, Ref<Object> token);

    Ref<Object> stunts, places;                             // the stunts that have no place are hidden here
    Ref<Image> fillBar;
    Ref<Object> blueButton, Panel_1, spawnParticle;         // the bar's marker, the bar, and a burst where a token was
    int winCount = 0, collectCount = 0;
};
