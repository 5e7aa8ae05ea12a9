#include "game/content/AllInOneAssetBundleManager.h"
#include "game/frame/GameUIController.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/grownups/GrownUpScreen.h"
#include "game/grownups/ShopController.h"
#include "game/localisation/LocaleManager.h"
#include "kit/device/device.h"
#include "kit/files/prefs.h"

// Small popups about the game and those who made it.

namespace {

void Leave() { StackManager::Instance->OnBackButtonPressed(true, false); }

/// Why the game is free, and who says so. The story can be shared, once a grown-up has answered.
class WhyItsfreeBannerScript_NonEnglish : public Component {
    void Bind(Binder& b) override
    {
        b("onCloseButtonClick", &WhyItsfreeBannerScript_NonEnglish::onCloseButtonClick)("onShareButtonClick", &WhyItsfreeBannerScript_NonEnglish::onShareButtonClick);
    }
    void onCloseButtonClick(Ref<Object> button) { GameUIController::Instance().Press(button, 0, [] { Leave(); }); }
    void onShareButtonClick(Ref<Object> button) { GameUIController::Instance().Press(button, 0, [] { GrownUpScreen::Ask(ScreenToOpen::OurStory); }); }
};

/// Closes, and no more.
class XPB_ParentPopup : public Component {
    void Bind(Binder& b) override { b("OnCloseButtonPressed", &XPB_ParentPopup::OnCloseButtonPressed); }
    void OnCloseButtonPressed() { Leave(); }
};

/// Moving pictures of the friends lie on two sites.
class AnimatedGifsPopupScript : public Component {
    void Bind(Binder& b) override
    {
        b("sites", sites)("OnAnimatedGifsButtonClicked", &AnimatedGifsPopupScript::OnAnimatedGifsButtonClicked)("OnClosebtnPressed", &AnimatedGifsPopupScript::OnClosebtnPressed);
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

/// For those who work on the game: two arrows step through the languages. Whoever plays it never sees them.
class LanguageChangeHandler : public Component {
    void Bind(Binder& b) override { b("languageName", languageName)("Step", &LanguageChangeHandler::Step); }

    void AtCreation() override
    {
        if (Device::isReal || Prefs::GetText("isWithCreator") == "true") object->Destroy();
    }

    void WhenEnabled() override
    {
        Listen(LocaleManager::OnLocaleChangedEvent, [this](Locale language) { languageName->text = language.languageName; });
        languageName->text = LocaleManager::Instance->currentLocale.languageName;
    }

    void Step(int by)
    {
        auto& texts = *LocaleManager::Instance;
        int count = int(texts.locales.size());
        auto current = std::ranges::find(texts.locales, texts.Code(), &Locale::languageLocale);
        if (current != texts.locales.end()) texts.ChangeLocale(texts.locales[size_t((int(current - texts.locales.begin()) + by + count) % count)].languageLocale);
    }

    Ref<Text> languageName;
};

}
REGISTER(WhyItsfreeBannerScript_NonEnglish)
REGISTER(XPB_ParentPopup)
REGISTER(AnimatedGifsPopupScript)
REGISTER(LanguageChangeHandler)
