#include "game/languages/translationFeedback.h"
#include "game/frame/GameUIController.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/grownups/FeedbackForm.h"
#include "game/grownups/ShopController.h"
#include "game/localisation/LocaleManager.h"

REGISTER(translationFeedback)

void translationFeedback::Bind(Binder& b)
{
    b("thankYou", thankYou)("letter", letter)("onSendTranslationFeedback", &translationFeedback::onSendTranslationFeedback)
     ("onCloseBtn", &translationFeedback::onCloseBtn);
}

void translationFeedback::onSendTranslationFeedback(Ref<Object> button)
{
    GameUIController::Instance().Press(button, 0, [this] { Run(Send()); });
}

Routine translationFeedback::Send()
{
    auto form = object->Get<FeedbackForm>();
    co_await form->PostUserFeedback(ShopController::pages["Translations"], LocaleManager::Code());
    if (!form->hasArrived) co_return void(StackManager::Instance->SpawnUIScreen("NoInternetConnectionErrorPopup"));

    letter->Hide();
    thankYou->Show();
    co_await Seconds(3);
    StackManager::Instance->Dismiss(*object);
    StackManager::Instance->EventFireForScreenChange();
}

void translationFeedback::onCloseBtn()
{
    if (!gameInputController::Instance->canInput) return;
    gamePlaySound::Click();
    CallAfter(0.1f, [] { StackManager::Instance->Back(); });
}
