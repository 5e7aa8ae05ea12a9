#pragma once
#include "kit/kit.h"

/// The certificates on the wall of the cabinet, the last one earned first. What is still to be earned is grey and locked.
class certificateScreen : public Component {
private:
    void Bind(Binder& b) override;
    void AtFirstFrame() override;
    void WhenEnabled() override;

    void Dress(Object& slot);
    void DressAll();
    void ShowProgress();

    void onPictureClick(Ref<Object> picture);
    void onZoomButtonClick(Ref<Object> button);
    void onDownloadButtonClick(Ref<Object> button);
    void onShareButtonClick(Ref<Object> button) { Send(button, false); }
    void onPrintButtonClick(Ref<Object> button) { Send(button, true); }
    void Send(Ref<Object> button, bool prints);
    Routine TakePicture(int certificateID, bool prints);

    Ref<Object> certificateContainer, slot;
};
