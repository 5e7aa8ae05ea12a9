#pragma once
#include "kit/kit.h"
#include "kit/ui/scroll.h"

/// The fair booth: the quick games on shelves that a finger pushes up and down.
class FunModePopUp : public Component {
    void Bind(Binder& b) override;
    void AtFirstFrame() override;
    void EachFrame() override;

    void LayTiles();
    void OnModeButtonPressed(Ref<Object> tile);
    void OnClosebtnPressed(Ref<Object> button);

    Ref<ScrollView> modeScrollRect;
    Ref<Object> content, shadeTop, shadeBottom;
};
