#pragma once
#include "kit/kit.h"

/// Before the first game: shall the tiles be animals or fruits? The choice is remembered.
class SelectionScreen2048 : public Component {
    void Bind(Binder& b) override;
    void WhenEnabled() override;

    void Choose(bool fruits);
    void OnNewSpritesButtonClicked(Ref<Object> button) { OnChoice(button, true); }
    void OnOldSpritesButtonClicked(Ref<Object> button) { OnChoice(button, false); }
    void OnChoice(Ref<Object> button, bool fruits);
    void OnPlayButtonClicked(Ref<Object> button);

    Ref<Object> NewSelected, OldSelected, NewImagesThemeBadgeAnimation;
    bool isSpriteSelectionLocked = false;
};
