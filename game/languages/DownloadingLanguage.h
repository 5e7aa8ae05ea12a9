#pragma once
#include "kit/kit.h"

/// Says, in the language that was chosen, that it is on its way, and how far. Who can't wait goes on in the one that the game has.
class DownloadingLanguage : public Component {
public:
    /// The game speaks it as soon as its pack is there.
    static void Choose(const std::string& code);
    /// Gives the choice up: what arrives later changes nothing.
    static void StayInCurrentLanguage();

    /// On a first start, when it takes long, and again 10 s after somebody wanted to wait.
    void AskWhetherToWait(bool isLastTime);
    void OnEscapeBtnPressed();

private:
    void Bind(Binder& b) override;
    void WhenEnabled() override;
    void EnableCloseButton();
    void OnCloseButtonPressed(Ref<Object> button);
    void OnDownloadAssetBundleCalled(bool arrived);

    Ref<Text> downloadingContent;
    Ref<Object> closeButton;
    bool isOver = false;
};

/// A ring that closes as a download goes on, with a little moon at its end, and the percentage.
class DownloadRing : public Component {
    void Bind(Binder& b) override { b("fill", fill)("moon", moon)("percentage", percentage); }
    void EachFrame() override;

    Ref<Image> fill;
    Ref<Object> moon;
    Ref<Text> percentage;
};
