#include "game/toolbox/OnBoardingHelpPopup_Old.h"
#include "game/frame/GameUIController.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/grownups/OurStory_Video.h"
#include "game/home/CharacterIntroController.h"
#include "game/languages/SelectLangugaeFromSystemLangaugeController.h"
#include "game/localisation/ArabicLanguageController.h"
#include "game/localisation/Words.h"
#include "kit/files/prefs.h"
#include <set>

REGISTER(OnboardingCharacters)
REGISTER(OnboardingConfettiSpawn)
REGISTER(OnBoardingHelpPopup_Old)

// ---- a friend celebrates

const std::vector<std::string>& OnboardingCharacters::Steps() const
{
    static const std::vector<std::string> steps[] = {
        {"500minllion/ZL_N_500M_Point_Flip", "500minllion/ZL_N_500M_Point_Loop_Flip", "500minllion/ZL_N_500M_Point_R_Flip", "500minllion/ZL_N_Yeah_Flip",
         "500minllion/ZL_N_Yeah_Flip", "500minllion/ZL_N_Yeah_R_Flip", "500minllion/ZL_N_500M_Idle"},
        {"500minllion/Po_N_500M_Point", "500minllion/Po_N_500M_Point_Loop", "500minllion/Po_N_500M_Point_R", "500minllion/Po_N_Yeah",
         "500minllion/Po_N_Yeah", "500minllion/Po_N_Yeah_R", "Intro/Idle"}};
    return steps[isPombo];
}

void OnboardingCharacters::WhenEnabled()
{
    auto skeleton = object->Get<Skeleton>();
    Listen(skeleton->Started, [this](std::string clip) { if (clip == Steps().front()) PlayBeside(*this, yeah); });
    Listen(skeleton->Ended, [this](std::string clip) { OnEnd(clip); });
    Listen(skeleton->Happened, [this](std::string event) {
        if (event != "Scale") return;
        auto carrier = Ref<Object>(object->Parent());
        Scale(carrier, {1.1f, 1.1f, 1}, 0.25f).By(Linear).Then([carrier] { Scale(carrier, {1, 1, 1}, 0.25f).By(Linear).After(1); });
    });
}

void OnboardingCharacters::AnimationSequence()
{
    count = 0;
    auto skeleton = object->Get<Skeleton>();
    auto& steps = Steps();
    skeleton->Play(steps.front());
    for (size_t i = 1; i < steps.size(); ++i) skeleton->Queue(steps[i], i + 1 == steps.size());
}

void OnboardingCharacters::OnEnd(const std::string& clip)
{
    if (clip == Steps()[2]) PlayBeside(*this, laugh);
    if (clip != Steps().back()) return;
    if (count++ > 2) AnimationSequence();
}

void OnboardingConfettiSpawn::ConfettiAnimationEvent()
{
    Confetti->Show();
    PlayBeside(*this, audioClip);
}

// ---- the help

void OnBoardingHelpPopup_Old::Bind(Binder& b)
{
    b("pages", pages)("Pombo", Pombo)("Zuli", Zuli)("Father", Father)("Mother", Mother)("btnPrev", btnPrev)("btnNext", btnNext)
     ("closeButtonIcon", closeButtonIcon)("ConfettiMiddle", ConfettiMiddle)("Hand_ClickParent", Hand_ClickParent)
     ("ribbon", ribbon)("messageForParents", messageForParents);
    b("onNextButtonClick", &OnBoardingHelpPopup_Old::onNextButtonClick)("onPreviousButtonclick", &OnBoardingHelpPopup_Old::onPreviousButtonclick)
     ("closeButton", &OnBoardingHelpPopup_Old::closeButton)("onPlayVideoButtonClick", &OnBoardingHelpPopup_Old::onPlayVideoButtonClick);
}

bool OnBoardingHelpPopup_Old::IsSecondPageAvailable() const
{
    static const std::set<std::string_view> without = {"ET", "EU", "SQ", "LV", "SL"};
    return !without.contains(Capitals(LocaleManager::Code()));
}

void OnBoardingHelpPopup_Old::WhenEnabled()
{
    gameInputController::Instance->IsIntialHelpEnable = true;
    Pointers::several = false;
    Prefs::Set("SelectLanguagePopupShown", 1);
    SelectLangugaeFromSystemLangaugeController::Instance->isAppLaunchHelpShow = false;
    if (IsSecondPageAvailable()) CallEvery(5, 3.5f, [this] { AnimateNextPrevious(); });
}

void OnBoardingHelpPopup_Old::AtFirstFrame()
{
    if (!IsSecondPageAvailable()) {
        pages.resize(1);
        btnPrev->Parent()->Hide();
        CallAfter(10, [] { StackManager::Instance->Close(); });
    }
    auto& code = LocaleManager::Code();
    WriteWords(*messageForParents, UpperCase(LocaleManager::Instance->GetTextFromID("Message_Parents"), code));
    if (code == "LT" || code == "SO") ribbon->size.y = 102;
    AnimatePomboZuliFunction();
    ButtonOnOff();
    gameInputController::Instance->DisableInputForDelay(3);
}

void OnBoardingHelpPopup_Old::WhenDisabled()
{
    Pointers::several = true;
    if (auto& start = SelectLangugaeFromSystemLangaugeController::Instance) start->isAppLaunchHelpShow = true;
    if (auto& gate = gameInputController::Instance) gate->IsIntialHelpEnable = false;
    if (auto& cast = CharacterIntroController::Instance; cast && StackManager::Instance) cast->StartAnimationFromMainScreen();
}

// ---- who stands on its pages

void OnBoardingHelpPopup_Old::AnimatePomboZuliFunction()
{
    for (auto& carrier : {Pombo, Zuli}) {
        carrier->position.y = doOnce ? -150 : -500;
        Move(carrier, {Same, -150}, doOnce ? 0 : 0.5f).Then([carrier] { carrier->FindFirst<OnboardingCharacters>()->AnimationSequence(); });
    }
    if (!std::exchange(doOnce, false)) return;
    ribbon->Show();
    CallHandler(*this, "ConfettiAnimationEvent");
    if (!IsSecondPageAvailable()) CallAfter(4, [this] { closeButtonIcon->Show(); });
}

void OnBoardingHelpPopup_Old::AnimateFatherMotherFunction()
{
    for (auto [parent, height] : {std::pair{Father, -130.0f}, {Mother, -110.0f}}) {
        parent->position.y = -600;
        Move(parent, {Same, height}, 0.5f).Then([parent] {
            auto skeleton = parent->FindFirst<Skeleton>();
            skeleton->Play("wave"), skeleton->Queue("idle", true);
        });
    }
}

/// There is more behind the arrow.
void OnBoardingHelpPopup_Old::AnimateNextPrevious()
{
    if (!btnNext->Get<Selectable>()->interactable) return;
    Sequence(btnNext).Next(Scale(btnNext, {1.3f, 1.3f, 1}, 0.25f)).Next(Scale(btnNext, {1, 1, 1}, 0.25f))
        .Next(Scale(btnNext, {1.3f, 1.3f, 1}, 0.25f)).Next(Scale(btnNext, {1, 1, 1}, 0.25f));
}

void OnBoardingHelpPopup_Old::ButtonOnOff()
{
    for (auto [button, on] : {std::pair{btnPrev, currentPageCount > 0}, {btnNext, currentPageCount + 1 < int(pages.size())}}) {
        button->Find("iconDisable")->Show(!on);
        button->Get<Image>()->color.a = on;
        button->Get<Selectable>()->interactable = on;
    }
    closeButtonIcon->Show(closeButtonIcon->IsShown() || (pages.size() > 1 && currentPageCount + 1 == int(pages.size())));
}

void OnBoardingHelpPopup_Old::Turn(int by)
{
    gameInputController::Instance->DisableInputForDelay(0.8f);
    pages[size_t(currentPageCount)]->Hide();
    currentPageCount += by;
    pages[size_t(currentPageCount)]->Show();
    by > 0 ? AnimateFatherMotherFunction() : AnimatePomboZuliFunction();
    ButtonOnOff();
}

// ---- what fingers do

void OnBoardingHelpPopup_Old::onNextButtonClick(Ref<Object> button)
{
    GameUIController::Instance().Press(button, 0, [this] {
        if (ConfettiMiddle) ConfettiMiddle->Destroy();
        Turn(1);
    });
}

void OnBoardingHelpPopup_Old::onPreviousButtonclick(Ref<Object> button)
{
    GameUIController::Instance().Press(button, 0, [this] { Turn(-1); });
}

void OnBoardingHelpPopup_Old::closeButton(Ref<Object> button)
{
    GameUIController::Instance().Press(button, 0.3f, [] { StackManager::Instance->Close(); });
}

void OnBoardingHelpPopup_Old::onPlayVideoButtonClick(Ref<Object> button)
{
    Hand_ClickParent->Hide();
    GameUIController::Instance().Press(button, 0.5f, [] {
        gameInputController::Instance->IsIntialHelpEnable = false;
        Prefs::Set("WhyItsFreeBadgeAnim", 1);
        OurStory_Video::Open(true);
    });
}
