#include "game/frame/gamePlaySound.h"
#include "game/content/AssetBundleManager.h"
#include "game/localisation/LocaleManager.h"
#include "game/savedata/AudioManager.h"
#include "kit/motion/skeleton.h"

REGISTER(gamePlaySound)
REGISTER(BgMusicController)

void gamePlaySound::Bind(Binder& b)
{
    b("btnClick", btnClick)("modeBtnClick", modeBtnClick)("BGSoundStickerAndToy", BGSoundStickerAndToy);
}

void gamePlaySound::AtCreation()
{
    Known::AtCreation();
    Listen(Says, [this](Clip voice) { speaksUntil = Clock::Now() + voice.seconds; });
}

float gamePlaySound::UntilQuiet() const { return float(std::max(0.0, speaksUntil - Clock::Now())); }

void gamePlaySound::PlayBtnClip(const Clip& clip, float delay)
{
    if (AudioManager::IsBtnSound) PlayClip(clip, delay);
}

void gamePlaySound::PlayClip(const Clip& clip, float delay)
{
    if (clip) Run(PlayLater(clip, delay));
}

static Routine PlayOn(Ref<SoundSource> source, Clip clip, float delay)
{
    if (delay > 0) co_await Seconds(delay);
    source->PlayOnce(clip);
}

Routine gamePlaySound::PlayLater(Clip clip, float delay)
{
    co_await PlayOn(object->Get<SoundSource>(), clip, delay);
    if (clip.recording && !clip.recording->loudness.empty()) Says.Raise(clip);
}

void PlayBeside(Component& who, const Clip& clip, float delay)
{
    if (clip && AudioManager::IsBtnSound) who.Run(PlayOn(who.object->Get<SoundSource>(), clip, delay));
}

static Routine SayLater(Ref<SoundSource> source, Ref<Skeleton> speaker, Clip words, float delay)
{
    co_await PlayOn(source, words, delay);
    speaker->Speak(words);
}

void SayBeside(Component& who, Skeleton& speaker, const Clip& words, float delay)
{
    if (words && AudioManager::IsBtnSound) who.Run(SayLater(who.object->Get<SoundSource>(), speaker, words, delay));
}

float SayInEnglish(Component& who, Skeleton& speaker, const std::string& line, const std::string& pack)
{
    if (LocaleManager::Code() != "EN") return 0;
    auto words = AssetBundleManager::LoadModeSpecificAudio(line, pack);
    SayBeside(who, speaker, words);
    return words.seconds;
}

// ---- numbers and things

Clip gamePlaySound::NumberWord(int number)
{
    static constexpr const char* words[] = {
        "Zero", "One", "Two", "Three", "Four", "Five", "Six", "Seven", "Eight", "Nine", "Ten", "Eleven", "Twelve", "Thirteen",
        "Fourteen", "Fifteen", "Sixteen", "Seventeen", "Eighteen", "Nineteen", "Twenty"};
    return AssetBundleManager::LoadAudioFromAssetBundle(number >= 0 && number <= 20 ? words[number] : std::to_string(number));
}

Clip gamePlaySound::PraiseWord()
{
    static constexpr const char* words[] = {"Fantastic!", "Marvelous!", "Outstanding!", "Perfect", "Superb", "Wonderful!", "Nice", "Amazing"};
    return AssetBundleManager::LoadAudioFromAssetBundle(words[Random(int(std::size(words)))]);
}

void gamePlaySound::numSound(int number, float delay)
{
    if (!AudioManager::IsBtnSound) return;
    Stop(numberWord);                                       // it takes the place of one that still waits
    auto clip = NumberWord(number);
    numberWord = clip ? Run(PlayLater(clip, delay)) : Ref<Running>();
}

void gamePlaySound::soundObject(const std::string& word)
{
    if (AudioManager::IsBtnSound) soundCountObject(AssetBundleManager::LoadAudioFromAssetBundle(word));
}

void gamePlaySound::soundCountObject(const Clip& word)
{
    if (!AudioManager::IsBtnSound) return;
    Stop(objectWord);
    objectWord = word ? Run(PlayLater(word, 1)) : Ref<Running>();
}

void gamePlaySound::soundNumAndObject(int number, const Clip& word)
{
    numSound(number);
    soundCountObject(word);
}

void gamePlaySound::MotivationalAudio()
{
    if (!AudioManager::IsBtnSound) return;
    PlayClip(AssetBundleManager::LoadAudioFromAssetBundle(believes ? "I believe in you" : "You Can Do It"), UntilQuiet());
    believes = !believes;
}

void gamePlaySound::MakeDefaultSoundPool()
{
    Stop(numberWord);
    Stop(objectWord);
}

// ---- by kind

void BgMusicController::Bind(Binder& b) { b("sources", sources); }

bool BgMusicController::MayPlay(const Clip& clip, SoundType kind) const
{
    return clip && sources[kind] && (kind == _Music || AudioManager::IsBtnSound);
}

void BgMusicController::playAudio(const Clip& clip, SoundType kind)
{
    if (MayPlay(clip, kind)) sources[kind]->PlayOnce(clip);
}

void BgMusicController::playAudioLoop(const Clip& clip, SoundType kind)
{
    if (!MayPlay(clip, kind)) return;
    sources[kind]->clip = clip;
    sources[kind]->loop = true;
    sources[kind]->Play();
}

void BgMusicController::stopAudioLoop(SoundType kind)
{
    if (!sources[kind] || !sources[kind]->IsPlaying()) return;
    sources[kind]->loop = false;
    sources[kind]->Stop();
}

void BgMusicController::stopAllGameplayAudio()
{
    for (auto kind : {_SFX, _Vocal, _Motivation}) sources[kind]->Stop();
}
