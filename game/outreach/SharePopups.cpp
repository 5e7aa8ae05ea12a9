#include "game/frame/GameUIController.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/grownups/NativeShareController.h"

// Small popups that tell others of the game. They stand behind the gate.

namespace {

/// Asks a parent to tell others.
class ShareKidsEduScript : public Component {
    void Bind(Binder& b) override
    {
        b("GeneralShare", &ShareKidsEduScript::GeneralShare)("onCloseBtnPressed", &ShareKidsEduScript::onCloseBtnPressed);
    }

    void GeneralShare(Ref<Object> button)
    {
        GameUIController::Instance().Press(button, 0, [] {
            NativeShareController::Instance().onNativeShare("General", nativeSharePlace::ourStory, "");
        });
    }

    void onCloseBtnPressed()
    {
        if (!gameInputController::Instance->canInput) return;
        gamePlaySound::Click();
        StackManager::Instance->Back();
    }
};

/// Gives way once by itself, five seconds after it came.
class ShareButtonAnimation : public Component {
    void WhenEnabled() override { CallAfter(5, [this] { buttonAnimationAfterHighlight(); }, "squash"); }
    void WhenDisabled() override { Cancel("squash"); }
    void buttonAnimationAfterHighlight()
    {
        Sequence(object).Next(Scale(object, {0.97f, 0.9f, 1}, 0.11f)).Pause(0.1f).Next(Scale(object, {1, 1, 1}, 0.11f));
    }
};

}
REGISTER(ShareKidsEduScript)
REGISTER(ShareButtonAnimation)
