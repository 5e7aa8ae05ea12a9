#pragma once
#include "kit/ui/field.h"

/// What a parent writes to us. The button that sends it wakes when there is something to send.
///     co_await form->PostUserFeedback(ShopController::pages["Translations"], LocaleManager::Code());
///     if (form->hasArrived) Thank();
class FeedbackForm : public Component {
public:
    std::string feedback;
    bool hasArrived = false;                                // without an answer after 10 s it has not, and the words stay

    Routine PostUserFeedback(std::string address, std::string language);

private:
    void Bind(Binder& b) override;
    void WhenEnabled() override;
    void OnStartInputField();
    void OnEnterFieldEnd() { feedback = field->text; }

    Ref<InputField> field;
    Ref<Button> sendButton;
};
