#include "game/frame/WindowTransition.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"

REGISTER(WindowTransition)

void WindowTransition::Bind(Binder& b)
{
    b("WindowContent", WindowContent)("imgBlackBG", imgBlackBG)("doAnimateOnSpawn", doAnimateOnSpawn)
     ("doAnimateOnDespawn", doAnimateOnDespawn)("doShowOpacityOnSpawn", doShowOpacityOnSpawn)
     ("doShowOpacityOnDespawn", doShowOpacityOnDespawn)("RemoveOnDespawn", RemoveOnDespawn)
     ("OnWindowDespawn", &WindowTransition::OnWindowDespawn);
}

void WindowTransition::OnWindowSpawn()
{
    if (doShowOpacityOnSpawn && imgBlackBG) Fade(imgBlackBG, 0.75f, 0.4f);
    if (!doAnimateOnSpawn) return;
    bool quick = object->name.find("ReviewAndRatePopup") != std::string::npos;
    WindowContent->position = {1200, 0};
    MoveInParent(WindowContent, {0, Same}, quick ? 0.2f : 0.4f);
}

void WindowTransition::OnWindowDespawn()
{
    if (doShowOpacityOnDespawn && imgBlackBG) Fade(imgBlackBG, 0, 0.4f);
    if (!doAnimateOnDespawn) return Leave();
    MoveInParent(WindowContent, {-1500, Same}, 0.5f).Then([this] { Leave(); });
}

void WindowTransition::Leave()
{
    if (RemoveOnDespawn) object->Destroy();
    else object->Hide();
}

/// However long the change takes, the second of two quick taps is not meant for the new scene.
Routine ThroughWhite(Ref<Object> button, Callback<void()> change)
{
    auto& canvas = StackManager::Instance->CanvasUI();
    gameInputController::instance->DisableInputForDelay(1);
    Ref<Object> white = canvas.AddChild("White");
    white->size = {60, 60};
    white->SetWorldPosition(button->WorldPosition());
    auto& image = white->Add<Image>();
    image.sprite = Binder::Parse<Sprite>("effects/dot"), image.takesTaps = false;
    co_await Scale(white, {90, 90, 1}, 0.3f).By(Linear);

    change();
    white->SetOrder(int(canvas.Children().size()));
    co_await Frames(1);

    gameInputController::instance->DisableInputForDelay(0.8f);
    co_await Fade(white, 0, 1.5f).After(0.2f);
    white->Destroy();
}
