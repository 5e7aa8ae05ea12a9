#include "game/frame/GameUIController.h"
#include "game/frame/ResolutionDetector.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/grownups/GrownUpScreen.h"
#include "game/grownups/ParentTabs.h"
#include "game/grownups/ShopController.h"
#include "game/languages/DownloadingLanguage.h"
#include "game/localisation/ConstantData.h"
#include "game/localisation/LocaleManager.h"
#include "game/parents/Setting_Worksheet.h"
#include "kit/device/device.h"
#include "kit/files/prefs.h"

// Small screens that nothing in the game opens; their templates lie beside this file.

namespace {

void Leave() { StackManager::Instance->Close(); }

void LeaveByTap()
{
    if (!gameInputController::Instance->canInput) return;
    gamePlaySound::Click();
    StackManager::Instance->Back();
}

/// "Tell a friend" by an app: each has words of its own.
class SocialManager : public Component {
    void Bind(Binder& b) override { b("Share", &SocialManager::Share)("OnCloseBtnClick", &SocialManager::OnCloseBtnClick); }

    struct Channel { std::string name, app, subject; std::vector<std::string> texts; bool goesOffline = false; };

    static std::string Words(const std::vector<std::string>& ids)
    {
        std::string words;
        for (auto& id : ids) words += LocaleManager::Instance->GetTextFromID(id) + '\n';
        return words;
    }

    /// The button bears the name of its channel. Whose app is missing goes where the user wants, with words for anybody.
    void Share(Ref<Object> button)
    {
        static const Channel channels[] = {
            {"General", "", "", {"txtOurStory_message", "txt_DownloadNow"}}, {"Facebook", "com.facebook.katana", "", {"txt_FBShareText"}},
            {"Whatsapp", "com.whatsapp", "", {"txt_WhatsappShareText"}, true}, {"Twitter", "com.twitter.android", "", {"txt_TwitterShareText"}},
            {"Gmail", "com.google.android.gm", "txtOurStory_subject", {"txtHello", "txt_FBShareText", "txt_DownloadNow"}}};
        GameUIController::Instance().Press(button, 0, [button] {
            auto* channel = std::ranges::find(channels, button->name, &Channel::name);
            if (!Device::IsInstalled(channel->app)) channel = channels;
            if (!Device::HasNetwork() && !channel->goesOffline) return;
            auto subject = channel->subject.empty() ? "" : LocaleManager::Instance->GetTextFromID(channel->subject);
            Device::Share({"", "", subject, Words(channel->texts) + ConstantData::RATE_US, channel->app});
        });
    }

    void OnCloseBtnClick()
    {
        gamePlaySound::Click();
        StackManager::Instance->Close();
    }
};

/// Another game of ours can be tried before others have it. Whoever has seen this is not reminded of it.
class EarlyAccess : public Component {
    void Bind(Binder& b) override
    {
        b("OnTestJigglenookBtnClick", &EarlyAccess::OnTestJigglenookBtnClick)("onCloseBtnPressed", &EarlyAccess::onCloseBtnPressed);
    }
    void AtFirstFrame() override { Prefs::Set("AlertNewAppJigglenook", 1); }

    void OnTestJigglenookBtnClick(Ref<Object> button) { GameUIController::Instance().Press(button, 0, [] {}); }
    void onCloseBtnPressed(Ref<Object> button) { GameUIController::Instance().Press(button, 0, [] { StackManager::Instance->Close(); }); }
};

/// Why the game is free, and who says so. The story can be shared, once a grown-up has answered.
class WhyItsfreeBannerScript_NonEnglish : public Component {
    void Bind(Binder& b) override
    {
        b("onCloseButtonClick", &WhyItsfreeBannerScript_NonEnglish::onCloseButtonClick)
         ("onShareButtonClick", &WhyItsfreeBannerScript_NonEnglish::onShareButtonClick);
    }
    void onCloseButtonClick(Ref<Object> button) { GameUIController::Instance().Press(button, 0, [] { Leave(); }); }
    void onShareButtonClick(Ref<Object> button) { GameUIController::Instance().Press(button, 0, [] { GrownUpScreen::Ask(ScreenToOpen::OurStory); }); }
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
        if (current != texts.locales.end())
            texts.ChangeLocale(texts.locales[size_t((int(current - texts.locales.begin()) + by + count) % count)].languageLocale);
    }

    Ref<Text> languageName;
};

/// Closes, and no more: a word to parents.
class XPB_ParentPopup : public Component {
    void Bind(Binder& b) override { b("OnCloseButtonPressed", &XPB_ParentPopup::OnCloseButtonPressed); }
    void OnCloseButtonPressed() { Leave(); }
};

/// Asks parents for a kind word to other parents.
class CertificateInstaPopup : public Component {
    void Bind(Binder& b) override { b("onBacktnClick", &CertificateInstaPopup::onBacktnClick); }
    void onBacktnClick() { LeaveByTap(); }
};

/// A download cannot go on: who has read that is back at the home, in the language that the game has.
class CommonPopup : public Component {
    void Bind(Binder& b) override { b("OnClosebtnPressed", &CommonPopup::OnClosebtnPressed); }
    void OnClosebtnPressed() { LeaveByTap(); }
};

/// All worksheets in one list, on a screen of its own.
class worksheetScreen : public Setting_Worksheet {
    void Bind(Binder& b) override { b("onPintrestBtnClick", &worksheetScreen::onPintrestBtnClick); }
    void onPintrestBtnClick(Ref<Object> button)
    {
        GameUIController::Instance().Press(button, 0, [] { StackManager::Instance->SpawnUIScreen("PintrestConformationPopup"); });
    }
};

/// More of ours on a screen of its own. It opens with what somebody was looking for.
class TabClickManager : public Component {
    void Bind(Binder& b) override { b("MainTabBtnSelect", MainTabBtnSelect)("OnCloseBtnClicked", &TabClickManager::OnCloseBtnClicked); }

    void AtCreation() override
    {
        static const std::map<ScreenToOpen, size_t> starts = {{ScreenToOpen::WhyItsFree, 1}, {ScreenToOpen::ShopScreen, 1},
            {ScreenToOpen::MoreApps, 2}};
        auto start = starts.find(ConstantData::_ScreenToOpen);
        if (ConstantData::_ScreenToOpen == ScreenToOpen::WhyItsFree) Prefs::Set("AppLaunchCountForOurHelpStory", 1);
        object->Get<ParentTabs>()->Open(*MainTabBtnSelect[start == starts.end() ? 0 : start->second]);
        MainTabBtnSelect[1]->Show(ShopController::IsValidCountryForShop);
    }

    void OnCloseBtnClicked() { LeaveByTap(); }

    std::vector<Ref<Object>> MainTabBtnSelect;              // the first, the shop's, and that of the games
};

/// Lies over a game that stands still.
class GamePause : public Component {
    void Bind(Binder& b) override { b("ResumeGame", &GamePause::ResumeGame); }
    void ResumeGame() { ResolutionDetector::Instance().ResumeGame(); }
};

const bool closes = BackRule::Add("CommonPopup", [](StackManager& screens, Object& notice) {
    gameInputController::Instance->DisableInputForDelay(0.5f);
    screens.TakeOut(notice);
    notice.Destroy();
    if (screens.CanvasUI().Find("DownloadingLanguage")) DownloadingLanguage::StayInCurrentLanguage();
    auto below = screens.PeekScreen();
    if (!below || below->name == "MainScreen") return below;
    screens.PopScreeen();
    below->Destroy();
    return screens.PeekScreen();
});

}
REGISTER(SocialManager)
REGISTER(EarlyAccess)
REGISTER(WhyItsfreeBannerScript_NonEnglish)
REGISTER(LanguageChangeHandler)
REGISTER(XPB_ParentPopup)
REGISTER(CertificateInstaPopup)
REGISTER(CommonPopup)
REGISTER(worksheetScreen)
REGISTER(TabClickManager)
REGISTER(GamePause)
