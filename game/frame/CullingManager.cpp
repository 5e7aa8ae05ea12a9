#include "game/frame/CullingManager.h"

REGISTER(CullingManager)
REGISTER(CoversHome)

void CullingManager::Bind(Binder& b)
{
    b("MainScreenBg", MainScreenBg)("MainScreenButtons", MainScreenButtons)("MainScreenGameplayButtons", MainScreenGameplayButtons)
     ("GameplayMainBg", GameplayMainBg)("lionMainScreen", lionMainScreen)("lionGameplay", lionGameplay);
}

void CullingManager::MainScreenwithBg(bool home, bool homeBackground)
{
    MainScreenBg->Show(home || homeBackground);
    MainScreenButtons->Show(home);
    MainScreenGameplayButtons->alpha = home;
    GameplayMainBg->Show(!home);
}

void CullingManager::MainScreenVisibility(bool home)
{
    MainScreenBg->Show(home);
    MainScreenButtons->alpha = MainScreenGameplayButtons->alpha = home;
}

void CullingManager::MainScreenbuttonsOff(bool home)
{
    for (auto& part : {MainScreenBg, MainScreenButtons, MainScreenGameplayButtons}) part->Show(home);
}

void CullingManager::GameplayBGVisibility(bool shown) { GameplayMainBg->Show(shown); }

void CoversHome::WhenEnabled()
{
    ++pages;
    CallAfter(after, [] { CullingManager::Instance->MainScreenVisibility(false); }, "cover");
}

void CoversHome::WhenDisabled()
{
    Cancel("cover");
    if (auto& home = CullingManager::Instance; !--pages && home) home->MainScreenVisibility(true);
}
