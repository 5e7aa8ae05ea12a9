#include "game/gameplay/ModeBundleReleaser.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/gameInputController.h"
#include "game/gameplay/GameRow.h"
#include "game/gameplay/LoadingScreen_CC.h"

REGISTER(ModeBundleReleaser)

Routine ModeBundleReleaser::CheckEverySeconds()
{
    for (;;) {
        co_await RealSeconds(2);
        Check();
    }
}

bool ModeBundleReleaser::IsAtIdleHome()
{
    auto& stack = StackManager::Instance;
    return stack && stack->IsHomeOnTop() && !LoadingScreen_CC::IsShowing() && gameInputController::Instance->canInput;
}

void ModeBundleReleaser::Check()
{
    auto look = [this](const std::string& screen, const std::string& pack) {
        if (!screen.empty() && !pack.empty() && StackManager::Instance->CanvasUI().Find(screen)) usedSinceRelease.insert(pack);
    };
    for (auto& game : GameRow::All()) look(game.screen, game.pack);
    look("SelectColoringLetter", "mode_lettercoloring");
    look("NewActivityCC", AssetBundleManager::PomboGardenBundle);
    if (!std::exchange(wasAtHome, IsAtIdleHome()) || !wasAtHome) return;
    for (auto& [name, pack] : AssetBundleManager::Instance->dictDownloadedBundles)
        if (usedSinceRelease.erase(name)) pack->Rest(), Log::Say("gave back the memory of '" + name + "'");
}
