#include "game/frame/ThroughWhite.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"

/// However long the change takes, the second of two quick taps is not meant for the new scene.
Routine ThroughWhite(Ref<Object> button, Callback<void()> change)
{
    auto& canvas = StackManager::Instance->CanvasUI();
    gameInputController::Instance->DisableInputForDelay(1);
    Ref<Object> white = canvas.AddChild("White");
    white->size = {60, 60};
    white->SetWorldPosition(button->WorldPosition());
    auto& image = white->Add<Image>();
    image.sprite = Binder::Parse<Sprite>("effects/dot"), image.takesTaps = false;
    co_await Scale(white, {90, 90, 1}, 0.3f).By(Linear);

    change();
    white->SetOrder(int(canvas.Children().size()));
    co_await Frames(1);

    gameInputController::Instance->DisableInputForDelay(0.8f);
    co_await Fade(white, 0, 1.5f).After(0.2f);
    white->Destroy();
}
