#include "game/frame/GameUIController.h"
#include "game/frame/StackManager.h"
#include "game/grownups/ShopController.h"
#include "kit/device/device.h"

// Small popups about the game and those who made it.

namespace {

void Leave() { StackManager::Instance->Close(); }

/// Moving pictures of the friends lie on two sites.
class AnimatedGifsPopupScript : public Component {
    void Bind(Binder& b) override
    {
        b("sites", sites)("OnAnimatedGifsButtonClicked", &AnimatedGifsPopupScript::OnAnimatedGifsButtonClicked)
         ("OnClosebtnPressed", &AnimatedGifsPopupScript::OnClosebtnPressed);
    }

    /// A site without an address is not there.
    void AtCreation() override { for (auto& site : sites) site->Show(!ShopController::pages[site->name].empty()); }

    void OnAnimatedGifsButtonClicked(Ref<Object> site)
    {
        GameUIController::Instance().Press(site, 0, [site] {
            if (!Device::HasNetwork()) return void(StackManager::Instance->SpawnUIScreen("NoInternetConnectionErrorPopup"));
            ShopController::OpenExternalURL(ShopController::pages[site->name]);
            Leave();
        });
    }

    void OnClosebtnPressed(Ref<Object> button) { GameUIController::Instance().Press(button, 0, [] { Leave(); }); }

    std::vector<Ref<Object>> sites;
};

}
REGISTER(AnimatedGifsPopupScript)
