#include "game/outreach/ShopPopUp.h"
#include "game/frame/GameUIController.h"
#include "game/frame/StackManager.h"
#include "game/grownups/GrownUpScreen.h"
#include "game/grownups/ParentTabs.h"
#include "game/grownups/ShopController.h"
#include "game/outreach/SpotAdsController.h"
#include "kit/files/prefs.h"

REGISTER(ShopPopUp)

void ShopPopUp::Bind(Binder& b)
{
    b("tabs", tabs)("shelves", shelves)("onGameIconButtonClick", &ShopPopUp::onGameIconButtonClick)("OnBtnCloseClick", &ShopPopUp::OnBtnCloseClick);
}

/// Nothing leads nowhere: an empty shelf is not there.
void ShopPopUp::AtCreation()
{
    for (size_t i = 0; i < shelves.size(); ++i) tabs[i]->Show(!shelves[i]->IsEmpty());
    if (!ShopController::IsValidCountryForShop) tabs[1]->Hide();
    if (!ShopController::IsToyModuleEnable()) tabs[2]->Hide();
    if (tabs[2]->IsShown() && Prefs::GetInt("OpenDirectToySection") == 1) object->Get<ParentTabs>()->Open(*tabs[2]);
}

void ShopPopUp::onGameIconButtonClick(Ref<Object> sign)
{
    GameUIController::Instance().Press(sign, 0, [this, sign] {
        GrownUpScreen::Ask(ScreenToOpen::MoreApps, *this, [name = sign->name] { SpotAdsController::OpenApplicationInDevice(name); });
    });
}

void ShopPopUp::OnBtnCloseClick(Ref<Object> button)
{
    GameUIController::Instance().Press(button, 0, [] { StackManager::Instance->Close(); });
}
