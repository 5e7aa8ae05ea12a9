#include "game/modes/fireflies/FireflyHelpSystem.h"
#include "game/gameplay/IdleHint.h"
#include "game/modes/fireflies/FireflyJarCountingController.h"
#include "kit/files/prefs.h"

REGISTER(FireflyHelpSystem)

static constexpr auto seenKey = "FireFlies_HasSeenHelp";
static constexpr float inactivityDelay = 15, repeatFullJarHintCooldown = 4;

void FireflyHelpSystem::AtCreation()
{
    game = object->Get<FireflyJarCountingController>();
}

void FireflyHelpSystem::NotifyGameplayReady()
{
    StopHelp();
    Run(IdleHint([this] { game->AskAgain(); }, [this] { StartHelp(); }, inactivityDelay, inactivityDelay));
    if (MayHint() && Prefs::GetInt(seenKey) != 1) Run(FirstTime(), "first time");
}

Routine FireflyHelpSystem::FirstTime()
{
    co_await Seconds(2);
    co_await Until([this] { return game->CanDragFireflies(); });
    StartHelp();
}

void FireflyHelpSystem::OnUserInteraction()
{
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
    if (Clock::Now() < lastFullJarHint + repeatFullJarHintCooldown) return false;
    lastFullJarHint = Clock::Now();
    return true;
}
