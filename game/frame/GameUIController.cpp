#include "game/frame/GameUIController.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"

REGISTER(GameUIController)

void GameUIController::Object_Scale_Animation(Ref<Object> pressed, float delay)
{
    float side = std::copysign(1.0f, pressed->scale.x);     // it may stand mirrored
    Throw(pressed, &Object::scale, 0.3f, [side](float t) {
        static const Curve wide{{{0, 0}, {0.17f, -0.04f}, {0.67f, 0.07f}, {1, 0}}}, high{{{0, 0}, {0.17f, -0.04f}, {0.4f, 0.1f}, {1, 0}}};
        return Vec3{side * wide(t), high(t)};
    }).After(delay);
}

void GameUIController::Popup_Open_Delay(Ref<Object> pressed, float delay, Callback<void()> then)
{
    Scale(pressed, {Same, Same, 1}, 0.35f).After(delay).Then(std::move(then));
}

void GameUIController::Press(Ref<Object> button, float delay, Callback<void()> then)
{
    auto& gate = *gameInputController::Instance;
    if (!gate.canInput) return;
    gate.DisableInputForDelay(0.9f);
    gamePlaySound::Click();
    Object_Scale_Animation(button);
    Popup_Open_Delay(button, delay, std::move(then));
}
