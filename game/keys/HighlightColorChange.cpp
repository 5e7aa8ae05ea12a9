#include "game/keys/HighlightColorChange.h"
#include "game/frame/StackManager.h"

REGISTER(HighlightColorChange)

void HighlightColorChange::Bind(Binder& b) { b("HomeColor", HomeColor)("defaultColor", defaultColor); }

void HighlightColorChange::WhenEnabled()
{
    Listen(StackManager::OnScreenStatusUpdatedEvent, [this](bool, std::string screen) { OnScreenStatusUpdatedEventFire(screen); });
    auto& stack = StackManager::Instance;                   // some scenes have none
    OnScreenStatusUpdatedEventFire(stack ? stack->GetPeekScreenName() : "");
}

void HighlightColorChange::OnScreenStatusUpdatedEventFire(const std::string& screenName)
{
    for (auto& image : object->FindAll<Image>(Among::All)) image->color = screenName == "MainScreen" ? HomeColor : defaultColor;
}
