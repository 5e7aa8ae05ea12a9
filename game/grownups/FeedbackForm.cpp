#include "game/grownups/FeedbackForm.h"
#include "game/savedata/UserDataManager.h"
#include "kit/device/device.h"

REGISTER(FeedbackForm)

void FeedbackForm::Bind(Binder& b)
{
    b("InputField", field)("sendButton", sendButton)("OnStartInputField", &FeedbackForm::OnStartInputField)
     ("OnEnterFieldEnd", &FeedbackForm::OnEnterFieldEnd);
}

void FeedbackForm::WhenEnabled()
{
    field->SetText("");
    OnStartInputField();
}

void FeedbackForm::OnStartInputField()
{
    bool isWritten = field->text.find_first_not_of(" \n") != std::string::npos;
    sendButton->interactable = isWritten;
    sendButton->object->alpha = isWritten ? 1 : 2 / 3.0f;
    sendButton->object->FindFirst<Text>(Among::All)->outline = isWritten ? 4 : 0;
}

/// It tells nothing about the child.
Routine FeedbackForm::PostUserFeedback(std::string address, std::string language)
{
    Device::Form form{{"feedback", feedback}, {"appname", "Tallymoons"}, {"language", language.empty() ? "EN" : language},
                      {"appversion", std::to_string(UserDataManager::CurrentGameVersionCode)}, {"platform", "Google"}};
    auto errand = Device::Post(address, form);
    hasArrived = false;
    sendButton->interactable = false;
    for (double end = Clock::Now() + 10; !errand->done && Clock::Now() < end;) co_await Frames(1);
    hasArrived = errand->done && errand->error.empty();
    if (!hasArrived) Log::Say("The feedback did not arrive: " + std::to_string(errand->code) + ' ' + errand->error);
    OnStartInputField();
}
