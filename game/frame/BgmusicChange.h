#pragma once
#include "kit/kit.h"
#include "kit/sound/sound.h"

/// The background music. One tune plays at a time: the one asked for last. Asking for what plays already changes nothing.
/// What plays sinks before a change, and the next tune rises. While the music is switched off, or somebody keeps it silent,
/// wishes wait.
class BgmusicChange : public Known<BgmusicChange> {
public:
    static inline Ref<SoundSource> BgSource;

    void MainMenuMusic(float delay = 0);                    // the home's
    void startGamePlayMusic();
    void TaskComplete(const std::string& mode);             // "Common", or "TouchNumMode": at once, and low until MoveVolume
    void StartPlayAgain();                                  // after a task: back to the tune of the game, or of the home
    void ChangeTo(Clip tune, float sinking, float rising, float volume = 1);
    void bgMusicFade(bool in);                              // out: until it comes in again, or a tune is asked for
    static void MoveVolume(float to, float seconds);

    /// For a game with a tune of its own, heard in place of all others until the game is gone:
    ///     BgmusicChange::Instance->PlayFor(*this, music);
    /// Without a tune there is silence, whoever else plays.
    void PlayFor(Component& game, Clip tune = {});
    void EndFor(Component& game);                           // sooner than that

private:
    struct Tune {
        Clip clip;
        float sinking = 0.4f, rising = 1, volume = 1;
    };
    struct Own {
        Ref<Component> game;
        Tune tune;
    };

    void Bind(Binder& b) override;
    void AtFirstFrame() override;
    void EachFrame() override;

    void Later(float delay, Callback<void()> wish);
    Tune Due() const;
    Routine Change(Tune next);

    Clip Bg, GamePlayBg, TaskBg;
    Ref<Object> gameBackground;                                 // shows while a game is open
    Subscription following;
    bool isOn = true;
    Tune wanted, beforeFade;
    std::vector<Own> own;
    Clip current;                                           // plays, or is on its way
};
