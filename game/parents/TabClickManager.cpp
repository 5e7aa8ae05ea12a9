#include "game/parents/TabClickManager.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/grownups/ParentTabs.h"
#include "game/grownups/ShopController.h"
#include "game/localisation/ConstantData.h"
#include "kit/files/prefs.h"

REGISTER(TabClickManager)
REGISTER(TabBadge)

void TabClickManager::AtCreation()
{
    static const std::map<ScreenToOpen, size_t> starts = {{ScreenToOpen::WhyItsFree, 1}, {ScreenToOpen::ShopScreen, 1}, {ScreenToOpen::MoreApps, 2}};
    auto start = starts.find(ConstantData::_ScreenToOpen);
    if (ConstantData::_ScreenToOpen == ScreenToOpen::WhyItsFree) Prefs::Set("AppLaunchCountForOurHelpStory", 1);
    object->Get<ParentTabs>()->Open(*MainTabBtnSelect[start == starts.end() ? 0 : start->second]);
    MainTabBtnSelect[1]->Show(ShopController::IsValidCountryForShop);
}

void TabClickManager::OnCloseBtnClicked()
{
    if (!gameInputController::instance->canInput) return;
    gamePlaySound::Click();
    StackManager::Instance->OnBackButtonPressed(false, false);
}

// ---- what is new

bool TabBadge::WasSeen() const { return isForGood ? Prefs::GetInt(key) : seen.contains(key); }

void TabBadge::WhenEnabled()
{
    auto tabs = object->Above<ParentTabs>();
    auto look = [this, tabs] {
        if (WasSeen() || tabs->current != object->Parent()) return;
        isForGood ? Prefs::Set(key, 1) : void(seen.insert(key));
        Fade(object, 0.2f, 0.5f).Then([badge = object] { badge->Hide(); });
    };
    if (WasSeen()) object->Hide();
    Listen(tabs->Opened, look);
    CallAfter(1.2f, look);                                  // it may be the first one
}
