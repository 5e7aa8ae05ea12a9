#include "PicnicMode.h"
#include "game/frame/CullingManager.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/gameplay/CloseAnim.h"
#include "game/gameplay/LionScriptGamePlay.h"

REGISTER(PicnicMode)
REGISTER(PicnicFruit)

static const bool canBeLeft = ModeExit::Add({"PicnicMode", 2, [] { StackManager::Instance->Run(PicnicMode::instance->CloseScreen()); }});

void PicnicMode::Open()
{
    auto& stack = *StackManager::Instance;
    stack.PushScreen(stack.SpawnPrefabFromResources("UIPrefeb/Mode/PicnicMode"));
    stack.SpawnPrefabFromResources("UIPrefeb/GameplayClose");
    CloseAnim::instance->Location = "Picnic";
    CullingManager::Instance->MainScreenwithBg(false, false);
}

void PicnicMode::AtFirstFrame()
{
    LionScriptGamePlay::instance->Tell("2048/Po_Lets_play", letsPlay);
    ShowHow();
}

void PicnicMode::ShowHow()
{
    if (auto fruit = tray->FindFirst<PicnicFruit>()) hand->Carry(fruit->object, basket);
}

void PicnicFruit::WhenLetGo(Pointer& finger)
{
    auto& game = *PicnicMode::instance;
    if (!finger.IsOn(*game.basket)) return void(GoHome());
    gameInputController::instance->DisableInputForDelay(0.3f);
    StayIn(*game.basket);
    Scale(object, {0.8f, 0.8f, 1}, 0.3f).By(OutBack);
    game.ShowHow();
}
