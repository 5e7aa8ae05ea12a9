#pragma once
#include "kit/kit.h"
#include "kit/sound/sound.h"

class Skeleton;

/// The short sounds of every screen: clicks, spoken numbers, the names of counted things, a word of encouragement.
class gamePlaySound : public Known<gamePlaySound> {
public:
    static inline Event<Clip> Says;                         // a voice begins: who stands there moves his lips

    Clip btnClick, modeBtnClick;
    Clip BGSoundStickerAndToy;                              // the tune of the praise, sticker and toy screens

    static void Click() { Instance->PlayBtnClip(Instance->btnClick); }
    void PlayBtnClip(const Clip& clip, float delay = 0);    // while sounds are on
    void PlayClip(const Clip& clip, float delay = 0);

    static Clip NumberWord(int number);
    static Clip PraiseWord();                               // any that the language has
    void numSound(int number, float delay = 0);             // one that still waits is not said any more
    void soundObject(const std::string& word);              // a second later, and the same
    void soundCountObject(const Clip& word);                // the same for the things that are counted now
    void soundNumAndObject(int number, const Clip& word);
    void MotivationalAudio();                               // cuts nobody short
    float UntilQuiet() const;                               // seconds that who speaks still needs
    /// The words that still wait are not said.
    void MakeDefaultSoundPool();

private:
    void Bind(Binder& b) override;
    void AtCreation() override;
    Routine PlayLater(Clip clip, float delay);

    bool believes = true;                                   // two lines of encouragement take turns
    double speaksUntil = 0;
    Ref<Running> numberWord, objectWord;
};

/// Plays a clip once on the source beside a component, which can silence it; not while sounds are switched off.
void PlayBeside(Component& who, const Clip& clip, float delay = 0);
/// The same for words: the lips of a friend follow them.
void SayBeside(Component& who, Skeleton& speaker, const Clip& words, float delay = 0);
/// A line out of a game's pack, where friends speak English only. Answers how long it takes; elsewhere he is silent, and it is 0.
float SayInEnglish(Component& who, Skeleton& speaker, const std::string& line, const std::string& pack);

/// A source for each kind of sound, for those who want to stop one kind alone.
class BgMusicController : public Known<BgMusicController> {
public:
    enum SoundType { _Vocal, _Motivation, _SFX, _Music };

    void playAudio(const Clip& clip, SoundType kind);
    void playAudioLoop(const Clip& clip, SoundType kind);
    void stopAudioLoop(SoundType kind);
    void stopAllGameplayAudio();                            // the music goes on

private:
    void Bind(Binder& b) override;
    bool MayPlay(const Clip& clip, SoundType kind) const;

    std::array<Ref<SoundSource>, 4> sources;
};
