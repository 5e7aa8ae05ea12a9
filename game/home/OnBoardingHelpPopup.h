#pragma once
#include "game/frame/ResolutionDetector.h"
#include "kit/kit.h"
#include "kit/sound/sound.h"
#include "kit/ui/image.h"
#include "kit/ui/pointers.h"

/// What the game is about, told to a family on its first start: three pages with hardly a word.
class OnBoardingHelpPopup : public Component, public HandlesDrag {
    void Bind(Binder& b) override;
    void WhenEnabled() override;
    void WhenDisabled() override;

    bool IsSecondPageAvailable() const;
    Routine Open();
    void ShowPage();
    void ButtonOnOff();
    Routine TouchCountShine();
    Routine Turn(int pages);

    void onNextButtonClick(Ref<Object> button);
    void onPreviousButtonclick(Ref<Object> button);
    void closeButton(Ref<Object> button);
    void onPlayVideoButtonClick(Ref<Object> button);
    void OnDrag(Pointer& finger) override;

    std::vector<Ref<Object>> pages;
    std::vector<Ref<Image>> dots;
    Sprite whiteDOT, GreenDOT;                              // of the page that shows, and of the others
    Ref<Object> imgLogo, BottomButtonPanel, btnPrev, closeButtonIcon;
    Ref<Object> hand, touch, count, shine;                  // of the first page
    Clip tap, note, laugh;
    int currentPageCount = 0;
};

/// On rather square screens the meadow is higher: what stands on it moves down with it, and the pages have more room.
class OnboardingDefaultTextUpdater : public FollowsResolution {
    void Bind(Binder& b) override { b("Ground", Ground)("onGround", onGround)("pages", pages); }
    void WhenEnabled() override { Follow(), FollowsResolution::WhenEnabled(); }
    void Follow() override;

    Ref<Object> Ground, onGround, pages;
};
