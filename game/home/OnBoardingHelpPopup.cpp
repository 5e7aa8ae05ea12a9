#include "game/home/OnBoardingHelpPopup.h"
#include "game/frame/GameUIController.h"
#include "game/frame/StackManager.h"
#include "game/frame/VibationController.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/grownups/NativeReview_Manager.h"
#include "game/grownups/OurStory_Video.h"
#include "game/home/CharacterIntroController.h"
#include "game/languages/SelectLangugaeFromSystemLangaugeController.h"
#include "game/localisation/LocaleManager.h"
#include "kit/files/prefs.h"

REGISTER(OnBoardingHelpPopup)
REGISTER(OnboardingDefaultTextUpdater)

void OnBoardingHelpPopup::Bind(Binder& b)
{
    b("pages", pages)("dots", dots)("whiteDOT", whiteDOT)("GreenDOT", GreenDOT)("imgLogo", imgLogo)
     ("BottomButtonPanel", BottomButtonPanel)("btnPrev", btnPrev)("closeButtonIcon", closeButtonIcon);
    b("hand", hand)("touch", touch)("count", count)("shine", shine)("tap", tap)("note", note)("laugh", laugh);
    b("onNextButtonClick", &OnBoardingHelpPopup::onNextButtonClick)("onPreviousButtonclick", &OnBoardingHelpPopup::onPreviousButtonclick)
     ("closeButton", &OnBoardingHelpPopup::closeButton)("onPlayVideoButtonClick", &OnBoardingHelpPopup::onPlayVideoButtonClick);
}

static void Close() { StackManager::Instance->Close(); }

/// Some languages have no words for the story yet: their two pages turn and close by themselves.
bool OnBoardingHelpPopup::IsSecondPageAvailable() const
{
    auto code = Capitals(LocaleManager::Code());
    return code != "ET" && code != "EU" && code != "SQ";
}

void OnBoardingHelpPopup::WhenEnabled()
{
    if (!Prefs::GetInt("IsIntialHelpEnable")) gameInputController::Instance->IsIntialHelpEnable = true;
    Prefs::Set("IsIntialHelpEnable", 1);
    Prefs::Set("SelectLanguagePopupShown", 1);
    SelectLangugaeFromSystemLangaugeController::Instance->isAppLaunchHelpShow = false;
    Pointers::several = false;
    if (!IsSecondPageAvailable()) {
        pages = {pages.front(), pages.back()};
        BottomButtonPanel->Hide();
        CallAfter(10, Close);
    }
    CallAfter(5, [this] { closeButtonIcon->Show(); });
    Run(Open());
}

void OnBoardingHelpPopup::WhenDisabled()
{
    Pointers::several = true;
    Prefs::CountUp("OnBoardingSpwnedCount");
    if (auto& gate = gameInputController::Instance) gate->IsIntialHelpEnable = false;
    if (auto& cast = CharacterIntroController::Instance; cast && StackManager::Instance) cast->StartAnimationFromMainScreen();
    if (auto& reviews = NativeReview_Manager::Instance; reviews && reviews->IsActive()) reviews->TryShowReviewAfterOnboarding();
}

// ---- the pages

/// The name of the game flies to its corner, and the first page is seen once before it can be turned.
Routine OnBoardingHelpPopup::Open()
{
    gameInputController::Instance->DisableInputForDelay(3);
    Vec3 corner = imgLogo->position, room = object->FullSize();
    imgLogo->position = {-room.x / 2, room.y / 2};
    imgLogo->scale = {4, 4, 1};
    Move(imgLogo, corner, 0.75f).By(OutCubic);
    Scale(imgLogo, {1, 1, 1}, 0.75f).By(OutCubic);
    BottomButtonPanel->alpha = 0;
    Fade(BottomButtonPanel, 1, 0.3f).After(2.7f);

    co_await Seconds(0.35f);
    ShowPage();
}

/// Its parts pop in one after another, the title first.
void OnBoardingHelpPopup::ShowPage()
{
    auto page = pages[size_t(currentPageCount)];
    page->alpha = 1;
    page->Show();
    float next = 0.1f;
    for (auto& child : page->Children()) {
        Ref<Object> part = *child;
        float wait = part->name == "TittlePatti" ? 0 : std::exchange(next, next + 0.1f);
        part->scale = {0.9f, 0.9f, 1};
        part->alpha = 0;
        Scale(part, {1, 1, 1}, 0.25f).By(OutBackBy(1.7f)).After(wait);
        Fade(part, 1, 0.25f).After(wait);
    }
    ButtonOnOff();
    if (currentPageCount == 0) Run(TouchCountShine(), "film");
}

void OnBoardingHelpPopup::ButtonOnOff()
{
    for (size_t i = 0; i < dots.size(); ++i) dots[i]->sprite = int(i) == currentPageCount ? whiteDOT : GreenDOT;
    btnPrev->Find("iconDisable")->Show(currentPageCount == 0);
    btnPrev->Get<Selectable>()->interactable = currentPageCount > 0;
    btnPrev->Get<Image>()->color.a = currentPageCount > 0 ? 1 : 0;
}

/// The first page is a little film, heard once and seen again and again.
Routine OnBoardingHelpPopup::TouchCountShine()
{
    for (bool aloud = true;; aloud = false) {
        co_await Seconds(1);
        co_await Scale(hand, {0.88f, 0.88f, 1}, 0.18f);
        if (aloud) PlayBeside(*this, tap);
        Punch(touch, &Object::scale, {0.06f, 0.06f}, 0.5f, 4);
        co_await Scale(hand, {1, 1, 1}, 0.25f);
        co_await Seconds(0.3f);

        for (int apple = 0; apple < 3; ++apple) {
            if (aloud) PlayBeside(*this, note);
            Punch(count, &Object::position, {0, 12}, 0.35f, 2);
            co_await Seconds(0.4f);
        }

        if (aloud) PlayBeside(*this, laugh);
        co_await Scale(shine, {1.08f, 1.08f, 1}, 0.25f).By(OutBack);
        co_await Seconds(0.6f);
        co_await Scale(shine, {1, 1, 1}, 0.3f);
        co_await Seconds(0.5f);
    }
}

/// Behind the last page lies the home.
Routine OnBoardingHelpPopup::Turn(int by)
{
    VibationController::Instance().Vibrate();
    gameInputController::Instance->DisableInputForDelay(0.8f);
    if (currentPageCount + by >= int(pages.size())) co_return Close();
    Stop("film");
    auto left = pages[size_t(currentPageCount)];
    co_await Fade(left, 0, 0.3f);
    left->Hide();
    currentPageCount += by;
    ShowPage();
}

// ---- what fingers do

void OnBoardingHelpPopup::onNextButtonClick(Ref<Object> button)
{
    if (!gameInputController::Instance->canInput) return;
    gamePlaySound::Click();
    GameUIController::Instance().Object_Scale_Animation(button);
    Run(Turn(1));
}

void OnBoardingHelpPopup::onPreviousButtonclick(Ref<Object> button)
{
    if (!gameInputController::Instance->canInput || currentPageCount == 0) return;
    gamePlaySound::Click();
    GameUIController::Instance().Object_Scale_Animation(button);
    Run(Turn(-1));
}

void OnBoardingHelpPopup::closeButton(Ref<Object> button)
{
    GameUIController::Instance().Press(button, 0.3f, Close);
}

/// The film can be left by the back key, this help can't.
void OnBoardingHelpPopup::onPlayVideoButtonClick(Ref<Object> button)
{
    GameUIController::Instance().Press(button, 0, [] {
        gameInputController::Instance->IsIntialHelpEnable = false;
        Prefs::Set("WhyItsFreeBadgeAnim", 1);
        OurStory_Video::Open(true);
    });
}

void OnBoardingHelpPopup::OnDrag(Pointer& finger)
{
    if (gameInputController::Instance->canInput && finger.place.x - finger.pressedAt.x < -50) Run(Turn(1));
}

// ---- on every screen

void OnboardingDefaultTextUpdater::Follow()
{
    Vec3 room = object->FullSize();
    float aspect = room.x / room.y, higher = aspect < 1.2f ? 1.7f : aspect <= 1.35f ? 1.41f : 1;
    float lower = higher > 1 ? room.y / 2 - 98 * higher - 225 : 0;
    Ground->scale = {higher, higher, 1};
    Ground->position.y = -225 - lower;
    onGround->position.y = -lower;
    pages->position.y = higher > 1 ? -38 : 0;
    pages->scale = higher > 1 ? Vec3{1.1f, 1.1f, 1} : Vec3{1, 1, 1};
}
