#include "game/gameplay/MainScreen_Pombo.h"
#include "game/frame/gameInputController.h"
#include "game/gameplay/LionScriptGamePlay.h"
#include "game/gameplay/LoadingScreen_CC.h"
#include "game/gameplay/ScreenManager.h"

REGISTER(MainScreen_Pombo)

void MainScreen_Pombo::OnLoadingScreen()
{
    LoadingScreen->Show();
    LoadingScreen->Get<LoadingScreen_CC>()->InitLoadingScreen();
}

void MainScreen_Pombo::LendTo(Object& borrower, Vec3 place, float size)
{
    Object& pombo = *_PomboMain->object;
    StopTweens(pombo);
    pombo.MoveUnder(borrower, Keep::Local);
    pombo.position = place;
    pombo.rotation = {};
    pombo.scale = {size, size, 1};
    pombo.Show();
}

void MainScreen_Pombo::DisablePombo()
{
    if (!object->IsActive()) return;                        // all go: there is no home any more
    Object& pombo = *_PomboMain->object;
    StopTweens(pombo);
    pombo.Hide();
    pombo.MoveUnder(*object, Keep::Local);
}

void MainScreen_Pombo::TakeBackFrom(Object& borrower)
{
    if (Instance && borrower.FindNamed("Pombo_CC", Among::All)) Instance->DisablePombo();
}

Routine MainScreen_Pombo::moveLionInside()
{
    DisablePombo();
    if (LionScriptGamePlay::IsHere()) LionScriptGamePlay::Instance->SideStepIn();
    ScreenManager::Instance->OnCloseButtonPressed();
    co_await Seconds(0.4f);
    gameInputController::Instance->EnableInput();
}
