#include "game/modes/fireflies/FireFliesMode_Gameplay.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/BgmusicChange.h"
#include "game/gameplay/GameRow.h"
#include "game/gameplay/LoadingScreen_CC.h"

REGISTER(FireFliesMode_Gameplay)

static const bool hangs = GameRow::Add({.tile = "FireFliesMode", .press = "OnFireFliesModeButtonPressed", .screen = "FireFliesMode_GamePlay",
    .location = "FireFliesMode", .pack = "mode_fireflies", .openedKey = "FireFliesModeBundleDownLoaded", .badgeKey = "IsFireFliesModeBadge"});

void FireFliesMode_Gameplay::AtFirstFrame()
{
    BgmusicChange::Instance->PlayFor(*this, music);
    Move(clouds, {40, Same}, 20).By(InOutSine).Swing();
    Run(Begin());
}

Routine FireFliesMode_Gameplay::Begin()
{
    co_await LeavesPart();
    countingController->Initialize(FireflyLevelsDatabase::Load(AssetBundleManager::Instance->dictDownloadedBundles.at("mode_fireflies")));
}

Routine FireFliesMode_Gameplay::OnNextButtonClick()
{
    co_await Seconds(0.3f);
    co_await countingController->Run(countingController->OnNextPressed());
}
