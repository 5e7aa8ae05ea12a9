#pragma once
#include "game/gameplay/TokenBar.h"

/// Lays out the track for each ride: five of the stunts, and the tokens.
class SpawnManager : public Component {
    void Bind(Binder& b) override;
    void WhenEnabled() override;

    void ResetVariables();
    void ShuffleStuntsAndAssign();
    int ShowTokens();

    Ref<Object> stunts, places;                             // the stunts that have no place are hidden here
    Ref<TokenBar> bar;
};
