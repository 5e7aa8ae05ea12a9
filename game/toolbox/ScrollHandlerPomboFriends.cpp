/*
 * Fills pages with one entry for each advertised app and shows either the shop strip or the
 * friends, depending on the country. A tap on an entry goes through the press handling and then
 * the question to a grown-up before the app is opened.
 */
#include "game/frame/GameUIController.h"
#include "game/frame/StackManager.h"
#include "game/grownups/GrownUpScreen.h"
#include "game/grownups/ShopController.h"
#include "game/outreach/SpotAdsController.h"
#include "kit/files/pack.h"

namespace {

/// Two strips whose pages turn by themselves: our other games, and where there is a shop, what it has. Elsewhere friends stand there.
class ScrollHandlerPomboFriends : public Component {
    void Bind(Binder& b) override
    {
        b("pages", pages)("entry", entry)("scrollShop", scrollShop)("friends", friends)
         ("onGameClick", &ScrollHandlerPomboFriends::onGameClick)("OnClose", &ScrollHandlerPomboFriends::OnClose);
    }

    void AtCreation() override
    {
        scrollShop->Show(ShopController::IsValidCountryForShop);
        friends->Show(!ShopController::IsValidCountryForShop);
        size_t number = 0;
        for (auto& app : SpotAdsController::lstSpotAdsDisplay()) {
            // Spreads the apps evenly and in order: seven on three pages give 3, 2 and 2. With no
            // apps the loop does not run, so nothing is divided by zero.
            Object& made = Copy(*entry, *pages[number++ * pages.size() / SpotAdsController::lstSpotAdsDisplay().size()]);
            // The name is more than a label: onGameClick hands it on to say which app to open.
            made.name = app.ApplicationName;
            made.Get<Image>("icon")->sprite = Assets::FindSprite(app.sign);
            made.Get<Text>("name")->text = app.ApplicationName;
            made.Show();
        }
    }

    void onGameClick(Ref<Object> sign)
    {
        GameUIController::Instance().Press(sign, 0, [this, sign] {
            GrownUpScreen::Ask(ScreenToOpen::MoreApps, *this, [name = sign->name] { SpotAdsController::OpenApplicationInDevice(name); });
        });
    }

    void OnClose(Ref<Object> button) { GameUIController::Instance().Press(button, 0, [] { StackManager::Instance->Close(); }); }

    std::vector<Ref<Object>> pages;
    Ref<Object> entry, scrollShop, friends;
};

}
REGISTER(ScrollHandlerPomboFriends)
