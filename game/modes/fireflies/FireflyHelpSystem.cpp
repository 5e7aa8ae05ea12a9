#include "game/modes/fireflies/FireflyHelpSystem.h"
#include "game/modes/fireflies/FireflyJarCountingController.h"
#include "game/savedata/UserDataManager.h"
#include "kit/files/prefs.h"

REGISTER(FireflyHelpSystem)

static constexpr auto seenKey = "FireFlies_HasSeenHelp";
static constexpr float inactivityDelay = 15, repeatFullJarHintCooldown = 4;

void FireflyHelpSystem::AtCreation()
{
    game = object->Get<FireflyJarCountingController>();
    isEnabled = UserDataManager::GetPrefsValueInt("IsHintShowEverytime", 1) == 1;
}

void FireflyHelpSystem::NotifyGameplayReady()
{
    StopHelp();
    if (!isEnabled) return;
    _lastInteractionTime = Clock::Now();
    Run(WatchForInactivity());
    if (Prefs::GetInt(seenKey) != 1) Run(FirstTime(), "first time");
}

Routine FireflyHelpSystem::FirstTime()
{
    co_await Seconds(2);
    co_await Until([this] { return game->CanDragFireflies(); });
    StartHelp();
}

Routine FireflyHelpSystem::WatchForInactivity()
{
    for (;;) {
        co_await Seconds(0.5f);
        if (!game->CanDragFireflies() || Dragged::Taken() || Clock::Now() < _lastInteractionTime + inactivityDelay) continue;
        _lastInteractionTime = Clock::Now();
        game->TriggerInactivityHint();
    }
}

void FireflyHelpSystem::OnUserInteraction()
{
    _lastInteractionTime = Clock::Now();
    Prefs::Set(seenKey, 1);
    Stop("first time");
    hand->Stop();
}

void FireflyHelpSystem::StopHelp()
{
    StopRoutines();
    hand->Stop();
}

void FireflyHelpSystem::StartHelp()
{
    auto firefly = game->GetHintSourceFirefly();
    auto jar = game->GetHintTargetJar();
    if (firefly && jar) hand->Carry(firefly->object, jar->DropZone);
}

bool FireflyHelpSystem::TryRepeatedFullJarHint()
{
    if (Clock::Now() < _lastFullJarHintTime + repeatFullJarHintCooldown) return false;
    _lastFullJarHintTime = Clock::Now();
    return true;
}
