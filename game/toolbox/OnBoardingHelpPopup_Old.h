#pragma once
#include "kit/kit.h"
#include "kit/motion/skeleton.h"
#include "kit/sound/sound.h"
#include "kit/ui/image.h"

/// Points at something, cheers twice, rests for four breaths, and begins again.
class OnboardingCharacters : public Component {
public:
    void AnimationSequence();

private:
    void Bind(Binder& b) override { b("isPombo", isPombo)("laugh", laugh)("yeah", yeah); }
    void WhenEnabled() override;
    void OnEnd(const std::string& clip);
    const std::vector<std::string>& Steps() const;

    bool isPombo = true;
    Clip laugh, yeah;
    int count = 0;                                          // rests that have ended
};

/// Confetti with its sound, when a motion asks for it.
class OnboardingConfettiSpawn : public Component {
    void Bind(Binder& b) override
    {
        b("Confetti", Confetti)("audioClip", audioClip)("ConfettiAnimationEvent", &OnboardingConfettiSpawn::ConfettiAnimationEvent);
    }
    void ConfettiAnimationEvent();

    Ref<Object> Confetti;
    Clip audioClip;
};

/// A first help in two pages: Pombo and Zuli with a word for parents, then father and mother.
class OnBoardingHelpPopup_Old : public Component {
    void Bind(Binder& b) override;
    void WhenEnabled() override;
    void AtFirstFrame() override;
    void WhenDisabled() override;

    bool IsSecondPageAvailable() const;
    void AnimatePomboZuliFunction();
    void AnimateFatherMotherFunction();
    void AnimateNextPrevious();
    void ButtonOnOff();
    void Turn(int by);

    void onNextButtonClick(Ref<Object> button);
    void onPreviousButtonclick(Ref<Object> button);
    void closeButton(Ref<Object> button);
    void onPlayVideoButtonClick(Ref<Object> button);

    std::vector<Ref<Object>> pages;
    Ref<Object> Pombo, Zuli, Father, Mother;                // what carries them
    Ref<Object> btnPrev, btnNext, closeButtonIcon, ConfettiMiddle, Hand_ClickParent, ribbon;
    Ref<Text> messageForParents;
    int currentPageCount = 0;
    bool doOnce = true;                                     // the friends stand there already the first time
};
