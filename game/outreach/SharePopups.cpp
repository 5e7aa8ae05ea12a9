#include "game/frame/GameUIController.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/grownups/NativeShareController.h"
#include "game/localisation/ConstantData.h"
#include "game/localisation/LocaleManager.h"
#include "kit/device/device.h"
#include "kit/files/prefs.h"

// Small popups that tell others of the game. They stand behind the gate.

namespace {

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
        StackManager::Instance->OnBackButtonPressed(true, false);
    }
};

/// Asks a parent to tell others.
class ShareKidsEduScript : public Component {
    void Bind(Binder& b) override { b("GeneralShare", &ShareKidsEduScript::GeneralShare)("onCloseBtnPressed", &ShareKidsEduScript::onCloseBtnPressed); }

    void GeneralShare(Ref<Object> button)
    {
        GameUIController::Instance().Press(button, 0, [] { NativeShareController::Instance().onNativeShare("General", nativeSharePlace::ourStory, ""); });
    }

    void onCloseBtnPressed()
    {
        if (!gameInputController::instance->canInput) return;
        gamePlaySound::Click();
        StackManager::Instance->OnBackButtonPressed(false, false);
    }
};

/// Gives way once by itself, five seconds after it came.
class ShareButtonAnimation : public Component {
    void WhenEnabled() override { CallAfter(5, [this] { buttonAnimationAfterHighlight(); }, "squash"); }
    void WhenDisabled() override { Cancel("squash"); }
    void buttonAnimationAfterHighlight() { Sequence(object).Next(Scale(object, {0.97f, 0.9f, 1}, 0.11f)).Pause(0.1f).Next(Scale(object, {1, 1, 1}, 0.11f)); }
};

/// Another game of ours can be tried before others have it. Whoever has seen this is not reminded of it.
class EarlyAccess : public Component {
    void Bind(Binder& b) override { b("OnTestJigglenookBtnClick", &EarlyAccess::OnTestJigglenookBtnClick)("onCloseBtnPressed", &EarlyAccess::onCloseBtnPressed); }
    void AtFirstFrame() override { Prefs::Set("AlertNewAppJigglenook", 1); }

    void OnTestJigglenookBtnClick(Ref<Object> button) { GameUIController::Instance().Press(button, 0, [] {}); }
    void onCloseBtnPressed(Ref<Object> button) { GameUIController::Instance().Press(button, 0, [] { StackManager::Instance->OnBackButtonPressed(true, false); }); }
};

}
REGISTER(SocialManager)
REGISTER(ShareKidsEduScript)
REGISTER(ShareButtonAnimation)
REGISTER(EarlyAccess)
