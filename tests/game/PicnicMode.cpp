#include "PicnicMode.h"
#include "game/frame/gameInputController.h"
#include "game/gameplay/GameRow.h"
#include "game/gameplay/LionScriptGamePlay.h"
#include "game/gameplay/LoadingScreen_CC.h"

REGISTER(PicnicMode)
REGISTER(PicnicFruit)

static const bool hangs = GameRow::Add({.tile = "PicnicMode", .press = "OnPicnicMode", .screen = "PicnicMode", .location = "Picnic",
    .prefab = "UIPrefeb/Mode/PicnicMode", .inGarden = true});

Routine PicnicMode::Begin()
{
    co_await LeavesPart();
    LionScriptGamePlay::Instance->Tell("2048/Po_Lets_play", letsPlay);
    co_await Seconds(1);
    ShowHow();
}

void PicnicMode::ShowHow()
{
    if (auto fruit = tray->FindFirst<PicnicFruit>()) hand->Carry(fruit->object, basket);
}

void PicnicFruit::WhenLetGo(Pointer& finger)
{
    auto& game = *PicnicMode::Instance;
    if (!finger.IsOn(*game.basket)) return void(GoHome());
    gameInputController::Instance->DisableInputForDelay(0.3f);
    StayIn(*game.basket);
    Scale(object, {0.8f, 0.8f, 1}, 0.3f).By(OutBack);
    game.ShowHow();
}
