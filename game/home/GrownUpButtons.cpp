#include "game/home/GrownUpButtons.h"
#include "game/frame/GameUIController.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "kit/files/prefs.h"

REGISTER(StoryButton)
REGISTER(ShopButton)
REGISTER(ConnectionMark)

void StoryButton::WhenEnabled() { badge_animation->Show(!Prefs::GetInt("WhyItsFreeBadgeAnim")); }

void StoryButton::OnWhyItsFreeButtonPressed()
{
    GameUIController::Instance().Press(object, 0, [this] {
        Prefs::Set("WhyItsFreeBadgeAnim", 1);
        badge_animation->Hide();
        StackManager::Instance->SpawnUIScreen("AboutUs_Popup");
    });
}

static int ThisStart() { return Prefs::GetInt("Shop_CurrentLaunchCountForInitalHelp"); }

/// At the fifth start, and at every other one up to the fifteenth.
void ShopButton::AtFirstFrame()
{
    Prefs::Set("OpenDirectToySection", 0);
    int start = ThisStart();
    badge_animation->Show(start >= 5 && start <= 15 && start % 2 && (pressedAt == start || !Prefs::GetInt("PomboFriendBtnShopIconEverClicked")));
}

void ShopButton::onPomboFriendsBtnPressed()
{
    GameUIController::Instance().Press(object, 0, [this] {
        if (!Prefs::GetInt("PomboFriendBtnShopIconEverClicked")) pressedAt = ThisStart();
        Prefs::Set("PomboFriendBtnShopIconEverClicked", 1);
        StackManager::Instance->SpawnUIScreen("ShopPopUp");
    });
}

void ConnectionMark::onConnectionErrorButtonClick()
{
    auto& gate = *gameInputController::Instance;
    if (!gate.canInput) return;
    gate.DisableInputForDelay(0.5f);
    gamePlaySound::Click();
    StackManager::Instance->SpawnUIScreen("NoInternetConnectionErrorPopup");
}
