#include "game/parents/Setting_Panel_New.h"
#include "game/frame/AndroidAutoDetection.h"
#include "game/frame/BgmusicChange.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/grownups/GrownUpScreen.h"
#include "game/grownups/NativeReview_Manager.h"
#include "game/grownups/ParentPage.h"
#include "game/grownups/ParentTabs.h"
#include "game/grownups/ShopController.h"
#include "game/home/MainScreen.h"
#include "game/outreach/starforgame.h"
#include "game/savedata/UserDataManager.h"
#include "kit/device/device.h"
#include "kit/draw/particles.h"
#include "kit/files/pack.h"
#include "kit/files/prefs.h"

REGISTER(Setting_Panel_New)

static const bool behindTheGate = [] {
    for (auto target : {ScreenToOpen::Home, ScreenToOpen::SettingScreen, ScreenToOpen::WhyItsFree, ScreenToOpen::ShopScreen})
        GrownUpScreen::Opens(target, [] { StackManager::Instance->SpawnUIScreen("Setting_ScreenNew"); });
    return true;
}();

static const bool closes = BackRule::Add("Setting_ScreenNew", [](StackManager& stack, Object& area) {
    if (area.Get<Setting_Panel_New>()->DeviceBackCall()) return Ref(area);
    gameInputController::Instance->DisableInputForDelay(0.5f);
    stack.Dismiss(area);
    MainScreen::Instance->OnUserChange(false);
    return stack.PeekScreen();
});

void Setting_Panel_New::Bind(Binder& b)
{
    b("rings", rings)("parents", parents)("music", music)("onCloseButtonPressed", &Setting_Panel_New::onCloseButtonPressed);
}

/// It rests behind full pages, as soon as they have come.
void Setting_Panel_New::WhenEnabled()
{
    for (auto tab : {"Btn_ParentApps", "Btn_Worksheets"}) object->Find(std::string("Tabs/") + tab)->Show(!AndroidAutoDetection::IsCarDisplay());
    BgmusicChange::Instance->PlayFor(*this, music);
    Listen(StackManager::OnScreenStatusUpdatedEvent, [this](bool, std::string) {
        auto top = StackManager::Instance->PeekScreen();
        Cancel("cover");
        if (top && top != object && top->FindFirst<ParentPage>()) CallAfter(0.25f, [this] { object->alpha = 0; }, "cover");
        else object->alpha = 1;
    });
    Run(FatherMotherPosUpdate());

    Prefs::CountUp("SettingPanelLaunchCount");
    NativeReview_Manager::Instance->RequestReviewFlow();
    NativeReview_Manager::Instance->TryShowReviewOnSettingsOpen();
    CallAfter(0.5f, [this] { CheckReviewConditions(); }, "review");
    Listen(starforgame::FiveStars, [this] { CallAfter(1, [this] { ShowNativeReviewAfterDelay(); }, "review"); });
}

// ---- a rating is asked for

void Setting_Panel_New::CheckReviewConditions()
{
    bool isAsked = NativeReview_Manager::IsReviewFlowCompleted(), isIndia = ShopController::Instance->detectedCountryCode == "IN";
    if (!UserDataManager::IsRateUsFlowEnable() || (isAsked && !isIndia)) return;
    if (!isAsked && Prefs::GetInt("ShouldShowNativeReview") == 1)
        return NativeReview_Manager::Instance->DisplayReviewConditions(1, NativeReview_Manager::Cause::Moment);
    if (Prefs::GetInt("SettingPanelLaunchCount") == Prefs::GetInt("NextAutoStarPopUpLaunchCount", isAsked ? 0 : 2)) Run(showRateUsAutoLaunch());
}

Routine Setting_Panel_New::showRateUsAutoLaunch()
{
    co_await Seconds(1);
    auto& reviews = *NativeReview_Manager::Instance;
    if (reviews.ShouldSuppressLegacyStarPopup()) reviews.PostponeAutoStarPopup("newReviewFlowOrExcludedUser");
    else if (StackManager::Instance->PeekScreen() == object) StackManager::Instance->SpawnUIScreen("StarForGame");
}

/// Who gave five stars is asked to give them in the store, too.
void Setting_Panel_New::ShowNativeReviewAfterDelay()
{
    using Cause = NativeReview_Manager::Cause;
    auto& reviews = *NativeReview_Manager::Instance;
    bool opensPage = ShopController::Instance->detectedCountryCode != "IN" && !reviews.HasQuestion();
    if (Device::HasNetwork()) reviews.DisplayReviewConditions(1, opensPage ? Cause::Button : Cause::Stars);
}

// ---- the tabs

void Setting_Panel_New::OpenWorksheets(size_t list)
{
    object->Get<ParentTabs>()->HeaderButtonClick(object->Find("Tabs/Btn_Worksheets"));
    object->Find("Worksheets")->Get<PillTabs>()->Open(list);
}

bool Setting_Panel_New::DeviceBackCall()
{
    auto tabs = object->Get<ParentTabs>();
    if (tabs->current == tabs->First()) return false;
    tabs->HeaderButtonClick(tabs->First());
    return true;
}

void Setting_Panel_New::onCloseButtonPressed()
{
    auto& gate = *gameInputController::Instance;
    if (!gate.canInput) return;
    gate.DisableInputForDelay(0.5f);
    gamePlaySound::Click();
    StackManager::Instance->Close();
}

// ---- it answers fingers, calmly

void Setting_Panel_New::EachFrame()
{
    if (StackManager::Instance->PeekScreen() != object) return;
    for (auto& touch : Pointers::Touches()) {
        auto under = Pointers::Under(touch.place);
        if (touch.began && !under.empty() && under.front()->Above<Selectable>()) BtnClickRingParticle(touch.place);
    }
}

void Setting_Panel_New::BtnClickRingParticle(Vec3 place)
{
    Object& ring = Create("Effects/TapRing", *object);
    ring.SetWorldPosition(Pointer{.place = place}.World());
    ring.Get<Particles>()->colors = {rings[object->Get<ParentTabs>()->Number()]};
    ring.Destroy(1);
}

/// They wave for five seconds in every ten.
Routine Setting_Panel_New::FatherMotherPosUpdate()
{
    co_await Seconds(0.5f);
    for (;;) {
        for (auto& parent : parents) parent->Play("wave", true);
        co_await Seconds(5);
        for (auto& parent : parents) parent->Play("idle", true);
        co_await Seconds(5);
    }
}
