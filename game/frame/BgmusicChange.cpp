#include "game/frame/BgmusicChange.h"
#include "game/localisation/ConstantData.h"
#include "game/savedata/AudioManager.h"

REGISTER(BgmusicChange)

void BgmusicChange::Bind(Binder& b) { b("Bg", Bg)("GamePlayBg", GamePlayBg)("TaskBg", TaskBg); }

void BgmusicChange::AtFirstFrame()
{
    BgSource = object->Get<SoundSource>();
    GameplayBg = object->Parent()->Find("GamePlayMainBG");
    following = AudioManager::OnMusicStatusChangedEvent.Subscribe([this](bool on) {
        if (!BgSource->IsActive()) return;
        if (on) BgSource->Play();
        else BgSource->Stop();
    });
}

bool BgmusicChange::MayChange() const { return AudioManager::IsBGMusicOn && BgSource->IsActive(); }

// ---- from one tune to another

/// The music may be switched off while it sinks: then the new tune waits, at full volume, for being switched on again.
Routine BgmusicChange::ChangeTo(Clip tune, float sinking, float rising, bool loops, float volume)
{
    MoveVolume(0.3f, sinking);
    co_await Seconds(sinking - 0.1f);

    BgSource->clip = tune;
    if (loops) BgSource->loop = true;
    if (AudioManager::IsBGMusicOn) BgSource->Play();
    MoveVolume(volume, rising);
}

void BgmusicChange::MoveVolume(float to, float seconds) { Glide(Fade(BgSource, to, seconds)).By(Linear); }

Routine BgmusicChange::MainMenuMusic(float delay)
{
    co_await Seconds(delay);
    if (!MayChange()) co_return;
    if (!std::exchange(ConstantData::IsGameStartsFirstTime, false)) {
        co_await ChangeTo(Bg, 1, 1.3f, true);
        co_return;
    }
    BgSource->clip = Bg;
    BgSource->loop = true;
    BgSource->Play();
}

void BgmusicChange::startGamePlayMusic()
{
    if (AudioManager::IsBGMusicOn) Run(ChangeTo(GamePlayBg, 1.4f, 1.3f, false));
}

Routine BgmusicChange::TaskComplete(std::string mode)
{
    if (!MayChange()) co_return;
    if (mode == "Common") co_await ChangeTo(TaskBg, 1.4f, 1.3f, true);
    if (mode != "TouchNumMode") co_return;
    BgSource->clip = TaskBg;
    BgSource->loop = true;
    BgSource->Play();
}

Routine BgmusicChange::StartPlayAgain()
{
    co_await Seconds(0.7f);
    if (!AudioManager::IsBGMusicOn) co_return;
    if (GameplayBg->IsActive()) co_await ChangeTo(GamePlayBg, 1.4f, 1.3f, false);
    else co_await ChangeTo(Bg, 1.2f, 1.1f, true);
}

void BgmusicChange::bgMusicFade(bool in)
{
    Approach(BgSource, "fade", BgSource->volume, in, 2).By(Linear).After(in ? 2 : 0);
}

void BgmusicChange::StopBackgroundMusic() { BgSource->Stop(); }
