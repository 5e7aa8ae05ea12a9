#include "game/gameplay/ManagePomboParent.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/gameInputController.h"
#include "game/gameplay/LionScriptGamePlay.h"
#include "game/gameplay/MainScreen_Pombo.h"
#include "game/localisation/LocaleManager.h"
#include "game/savedata/AudioManager.h"

REGISTER(ManagePomboParent)

static constexpr float size = 0.55f, ground = -262, below = -900;

void ManagePomboParent::AtCreation()
{
    if (!Instance) Instance = this;
    pombo = object->Get<Skeleton>();
    src_audio = object->Get<SoundSource>();
    whenSomethingHappens = pombo->Happened.Subscribe([this](std::string what) {
        if (what == "Side") Hop();
        else if (what != "Play_Audio") Speak(what);
    });
}

/// He talks in English only; elsewhere he laughs and shows what he means.
void ManagePomboParent::Speak(const std::string& line)
{
    if (!AudioManager::IsBtnSound || LocaleManager::Code() != "EN") return;
    auto& voice = AssetBundleManager::downloadedBundle;
    if (!voice || !voice->Has(line)) return;
    auto clip = voice->FindClip(line);
    src_audio->PlayOnce(clip);
    pombo->Speak(clip);
}

// ---- coming and going

Routine ManagePomboParent::Rise(Ref<Object> screen, Vec3 place)
{
    if (LionScriptGamePlay::instance) LionScriptGamePlay::instance->SideStepOut();
    co_await Seconds(0.5f);
    MainScreen_Pombo::Instance->LendTo(*screen, {place.x, below}, size);
    pombo->Play("Intro/Idle", true);
    co_await Move(object, place, 0.45f).By(OutBackBy(0.8f));
}

Routine ManagePomboParent::Act(std::string clip)
{
    pombo->Play(clip);
    co_await Seconds(Skeleton::LengthOf(clip));
}

Routine ManagePomboParent::Sink()
{
    co_await Move(object, {Same, below}, 0.3f).By(InQuart);
    auto& host = MainScreen_Pombo::Instance;
    host->Run(host->moveLionInside());
}

// ---- jumping together

Routine ManagePomboParent::StartJumpAnimation(Ref<Object> screen)
{
    gameInputController::instance->DisableInputForDelay(7);
    co_await Rise(screen, {0, ground});
    hops = 0;
    if (LocaleManager::Code() == "EN") co_await Act("Intro/Po_Lets_Jump");
    co_await Act("Intro/Po_Jump_Jump_Jump_Kangaroo_P");
    for (int round = 0; round < 2; ++round) co_await Act("Intro/Po_Jump_Jump_Jump_Kangaroo_Loop");
    co_await Act("Intro/Po_Jump_Jump_Jump_Kangaroo_R");
    co_await Sink();
}

/// Three hops a round: to the right, back and to the left, and the next round the other way about.
void ManagePomboParent::Hop()
{
    float side = hops++ % 2 ? -250 : 250;
    Sequence(object).Next(Move(object, {side, Same}, 0.59f)).Pause(0.41f).Next(Move(object, {0, Same}, 0.59f)).Pause(0.41f)
        .Next(Move(object, {-side, Same}, 0.59f)).Next(Move(object, {0, Same}, 0.4f));
}

// ---- a balloon, let go on the count of three

Routine ManagePomboParent::StartBalloonReleaseAnimation(Ref<Object> screen)
{
    gameInputController::instance->DisableInputForDelay(10);
    co_await Rise(screen, {-60, ground});
    if (LocaleManager::Code() == "EN") co_await Act("Intro/Po_Release_Balloon");
    co_await Act("Intro/Po_Release_Balloon_Laugh");
    co_await Sink();
}

// ---- peekaboo

Routine ManagePomboParent::StartPickabooAnimation(Ref<Object> screen)
{
    gameInputController::instance->DisableInputForDelay(7);
    if (LionScriptGamePlay::instance) LionScriptGamePlay::instance->SideStepOut();
    co_await Seconds(1.5f);
    std::vector<int> places{-1, 0, 1};
    Shuffle(places);
    for (int place : places) co_await Peek(screen, place);

    co_await Act("Intro/Pombo_Room_Touch/Touch_Tummy1");
    co_await Sink();
}

/// From the left, the middle or the right of the lower edge. The last time he stays.
Routine ManagePomboParent::Peek(Ref<Object> screen, int place)
{
    float side = place * (screen->FullSize().x / 2 - 190);
    MainScreen_Pombo::Instance->LendTo(*screen, {side, below}, size);
    pombo->Play("Intro/Idle", true);
    co_await Move(object, {side, ground}, 0.4f).By(OutBack);
    co_await Act("Intro/Po_Peekaboo");
    if (++peeks % 3) co_await Move(object, {side, below}, 0.4f).By(InQuart);
}
