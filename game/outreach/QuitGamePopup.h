#pragma once
#include "kit/kit.h"

/// Asks whether the game is to end.
class QuitGamePopup : public Component {
    void Bind(Binder& b) override;
    void onYesButtonClick();
    void onNoButtonClick();

    Ref<Object> lion;
};
