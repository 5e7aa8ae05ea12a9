#pragma once
#include "kit/kit.h"

/// Says, in the language that was chosen, that it will be there in a moment, and how far it is.
class DownloadingLanguage : public Component {
public:
    /// The game speaks it as soon as its pack is there.
    static void Choose(const std::string& code);
    /// Gives the choice up: what arrives later changes nothing.
    static void StayInCurrentLanguage();

    void OnEscapeBtnPressed();

private:
    void Bind(Binder& b) override;
    void WhenEnabled() override;
    void EachFrame() override;
    void EnableCloseButton();
    void OnCloseButtonPressed(Ref<Object> button);
    void OnDownloadAssetBundleCalled(bool arrived);

    Ref<Text> downloadingProgress, downloadingContent;
    Ref<Object> closeButton;
    bool isOver = false;
};
