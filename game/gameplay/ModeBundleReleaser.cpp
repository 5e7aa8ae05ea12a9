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
    return stack && stack->GetPeekScreenName() == "MainScreen" && !LoadingScreen_CC::IsShowing() && gameInputController::instance->canInput;
}

void ModeBundleReleaser::Check()
{
    auto isOpen = [](const GameRow& game) { return !game.screen.empty() && StackManager::Instance->CanvasUI().Find(game.screen); };
    for (auto& game : GameRow::All())
        if (!game.pack.empty() && isOpen(game)) usedSinceRelease.insert(game.pack);
    if (!std::exchange(wasAtHome, IsAtIdleHome()) || !wasAtHome) return;
    for (auto& [name, pack] : AssetBundleManager::Instance->dictDownloadedBundles)
        if (usedSinceRelease.erase(name)) pack->Rest();
}
