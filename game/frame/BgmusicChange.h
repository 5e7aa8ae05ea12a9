#pragma once
#include "kit/kit.h"
#include "kit/sound/sound.h"

/// The background music: a tune for the home, one for games and one after a finished task. It sinks before a change and
/// rises again after it.
class BgmusicChange : public Component {
public:
    static inline Ref<BgmusicChange> instance;
    static inline Ref<SoundSource> BgSource;

    // Run these on a component of your own: the change ends with it.
    Routine MainMenuMusic(float delay);
    Routine TaskComplete(std::string mode);                 // "Common", or "TouchNumMode", which changes at once
    Routine StartPlayAgain();                               // after a task: back to the tune of the game, or of the home

    /// The music sinks, and rises again with another tune.
    Routine ChangeTo(Clip tune, float sinking, float rising, bool loops, float volume = 1);
    static void MoveVolume(float to, float seconds);

    void startGamePlayMusic();
    void bgMusicFade(bool in);
    void StopBackgroundMusic();

private:
    void Bind(Binder& b) override;
    void AtCreation() override { if (!instance) instance = this; }
    void AtFirstFrame() override;

    bool MayChange() const;

    Subscription following;
    Clip Bg, GamePlayBg, TaskBg;
    Ref<Object> GameplayBg;                                 // shows while a game is open
};
