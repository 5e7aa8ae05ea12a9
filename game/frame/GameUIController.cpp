#include "game/frame/GameUIController.h"
#include "game/frame/SmallMotions.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"

REGISTER(GameUIController)

void GameUIController::Object_Scale_Animation(Ref<Object> pressed, float delay)
{
    auto held = pressed->Get<GivesWay>();                   // the finger has just made it smaller
    float full = held ? held->Full().x : pressed->scale.x, size = std::abs(full), side = std::copysign(1.0f, full);     // it may stand mirrored
    Scale(pressed, Vec3{side, 1, 1} * (size - 0.04f), 0.05f).After(delay).Then([pressed, size, side] {
        Sequence(pressed).Next(Scale(pressed, {Same, size + 0.1f, Same}, 0.07f)).Next(Scale(pressed, {Same, size, Same}, 0.18f));
        Sequence(pressed).Next(Scale(pressed, {side * (size + 0.07f), Same, Same}, 0.15f)).Next(Scale(pressed, {side * size, Same, Same}, 0.1f));
    });
}

void GameUIController::Popup_Open_Delay(Ref<Object> pressed, float delay, Callback<void()> then)
{
    Scale(pressed, {Same, Same, 1}, 0.35f).After(delay).Then(std::move(then));
}

void GameUIController::Press(Ref<Object> button, float delay, Callback<void()> then)
{
    auto& gate = *gameInputController::instance;
    if (!gate.canInput) return;
    gate.DisableInputForDelay(0.9f);
    gamePlaySound::Click();
    Object_Scale_Animation(button);
    Popup_Open_Delay(button, delay, std::move(then));
}
