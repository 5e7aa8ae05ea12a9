#pragma once
#include "kit/kit.h"
#include "kit/ui/toggle.h"

/// The child chooses a car and a track, and sees each choice at once.
class CarSelectionPopUp : public Component {
    void Bind(Binder& b) override;
    void AtFirstFrame() override;
    void EachFrame() override;

    void ToggleButton(Ref<Object> toggle);
    void ToggleTrack(Ref<Object> toggle);
    void OnClose();

    std::vector<Ref<Toggle>> carList, trackList;
    Ref<Object> okButton;
    bool isClosing = false;
};
