#include "game/parents/SettingBottomPanel.h"
#include "game/frame/GameUIController.h"
#include "game/frame/StackManager.h"
#include "game/grownups/OurStory_Video.h"
#include "game/grownups/ShopController.h"
#include "game/localisation/ArabicLanguageController.h"
#include "game/savedata/UserDataManager.h"
#include "kit/files/prefs.h"

REGISTER(SettingBottomPanel)
REGISTER(RollingText)

void SettingBottomPanel::Bind(Binder& b)
{
    b("Rate_Us", Rate_Us)("SocialPanel", SocialPanel)("Instagram", Instagram)("instaNotification", instaNotification)
     ("FollowUSHandClick", FollowUSHandClick)("OpenStory", &SettingBottomPanel::OpenStory)
     ("OnRateButtonPressed", &SettingBottomPanel::OnRateButtonPressed);
}

void SettingBottomPanel::WhenEnabled()
{
    Rate_Us->Show(UserDataManager::IsRateUsFlowEnable());
    SocialPanel->Show(ShopController::IsValidCountryForShop);
    Listen(Instagram->Get<Button>()->Clicked, [this] { Prefs::Set("FollowInsatahand", 1), EndHint(); });
    Listen(StackManager::OnScreenStatusUpdatedEvent, [this](bool, std::string) { followUsShow(); });
    followUsShow();
}

// ---- the hint

bool SettingBottomPanel::MayHint() const
{
    return Instagram->IsActive() && !Prefs::GetInt("FollowInsatahand") && StackManager::Instance->GetPeekScreenName() == "Setting_ScreenNew";
}

void SettingBottomPanel::followUsShow()
{
    EndHint();
    if (!MayHint()) return;
    CallAfter(1.2f, [this] {
        FollowUSHandClick->Tap(Instagram);
        if (std::exchange(hasShownNews, true)) return;
        instaNotification->Show();
        CallAfter(8, [this] { instaNotification->Hide(); }, "notification");
    }, "hint");
}

void SettingBottomPanel::EndHint()
{
    for (auto call : {"hint", "notification"}) Cancel(call);
    FollowUSHandClick->Stop();
    instaNotification->Hide();
}

// ---- the buttons

void SettingBottomPanel::OpenStory(Ref<Object> button)
{
    GameUIController::Instance().Press(button, 0, [] { OurStory_Video::Open(); });
}

void SettingBottomPanel::OnRateButtonPressed(Ref<Object> button)
{
    GameUIController::Instance().Press(button, 0, [] { StackManager::Instance->SpawnUIScreen("StarForGame"); });
}

/// Behind its end it begins again, from beyond the window.
void RollingText::EachFrame()
{
    auto text = object->Get<Text>();
    float way = text->PreferredWidth() + object->Parent()->FullSize().x;
    float place = way / 2 - float(std::fmod(Clock::Now() * speed, way));
    object->position.x = ArabicLanguageController::IsFromRight(LocaleManager::Code()) ? -place : place;
}
