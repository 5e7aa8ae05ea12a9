/*
 * Plays the maze's effects, spoken words and footsteps through three separate sources, so that a
 * pop or a step does not cut off a sentence. Speech that must wait runs as the "intro" routine or
 * as a named delayed call, and a newer event cancels the older one by that name. The field wanted
 * steers the hints: a number while some are still to be found, zero once the flag is open.
 */
#include "game/modes/maze_hunt/MazeHuntAudioController.h"
#include "game/frame/gamePlaySound.h"
#include "game/localisation/LocaleManager.h"
#include "game/savedata/AudioManager.h"

REGISTER(MazeHuntAudioController)

void MazeHuntAudioController::Bind(Binder& b)
{
    b("effects", effects)("voice", voice)("feet", feet)("collectPopClip", collectPopClip)("wrongBuzzClip", wrongBuzzClip)
     ("flagAppearClip", flagAppearClip)("confettiPopClip", confettiPopClip)("kidsCheersClip", kidsCheersClip)
     ("levelCompleteSfxClip", levelCompleteSfxClip)("runLoopClip", runLoopClip)("noNoClip", noNoClip)
     ("goToFlagClip", goToFlagClip)("levelCompleteClip", levelCompleteClip)
     ("findNumberInstructionClip", findNumberInstructionClip)("idleHintClips", idleHintClips);
}

static bool IsEnglishLocale() { return LocaleManager::Code() == "EN"; }

void MazeHuntAudioController::PlayOneShotSFX(const Clip& clip)
{
    if (AudioManager::IsBtnSound) effects->PlayOnce(clip);
}

/// One voice: what comes next takes the place of what is being said. On a long way two numbers are collected within a moment.
void MazeHuntAudioController::Say(const Clip& clip)
{
    // An empty clip is dropped before the source is touched, so what is being said goes on.
    if (!AudioManager::IsBtnSound || !clip) return;
    voice->clip = clip;
    voice->Play();
}

void MazeHuntAudioController::SayInEnglish(const Clip& clip)
{
    if (IsEnglishLocale()) Say(clip);
}

void MazeHuntAudioController::PlayLevelIntro(int number)
{
    wanted = number;
    // Two introductions at once would talk over each other, so the old one is stopped first.
    Stop("intro");
    Run(Introduce(findNumberInstructionClip), "intro");
}

Routine MazeHuntAudioController::Introduce(Clip sentence)
{
    SayInEnglish(sentence);
    // In English the number waits for the whole sentence; elsewhere no sentence is spoken and a
    // short pause is enough.
    co_await Seconds(IsEnglishLocale() ? sentence.seconds : 0.35f);
    Say(gamePlaySound::NumberWord(wanted));
}

void MazeHuntAudioController::NotifyPomboMoved()
{
    // The time is noted on every move, but the loop is started only when silent, or it would begin
    // anew with each step.
    lastMoveTime = Clock::RealNow();
    if (!AudioManager::IsBtnSound || feet->IsPlaying()) return;
    feet->clip = runLoopClip;
    feet->Play();
}

void MazeHuntAudioController::EachFrame()
{
    if (feet->IsPlaying() && Clock::RealNow() - lastMoveTime > runStopDelay) feet->Stop();
}

void MazeHuntAudioController::PlayCollectFeedback(int number, bool withFeedback)
{
    PlayOneShotSFX(collectPopClip);
    // A number or praise still waiting gives way to the new one. If a second number is collected
    // 0.5 seconds after the first, the praise due at 1.05 is never spoken.
    Cancel("number"), Cancel("praise");
    CallAfter(0.05f, [this, number] { Say(gamePlaySound::NumberWord(number)); }, "number");
    if (withFeedback) CallAfter(positiveFeedbackDelay, [this] { Say(gamePlaySound::PraiseWord()); }, "praise");
}

void MazeHuntAudioController::PlayWrongSequence()
{
    PlayOneShotSFX(wrongBuzzClip);
    Cancel("no");
    CallAfter(0.1f, [this] { Say(noNoClip); }, "no");
}

void MazeHuntAudioController::PlayFlagUnlocked()
{
    wanted = 0;
    PlayOneShotSFX(flagAppearClip);
    CallAfter(0.7f, [this] { SayInEnglish(goToFlagClip); }, "flag");           // the last number is said first
}

void MazeHuntAudioController::PlayLevelComplete()
{
    feet->Stop();
    // Either of these, if still waiting, would cut into the closing sentence.
    Cancel("flag"), Cancel("praise");
    for (auto& clip : {levelCompleteSfxClip, confettiPopClip, kidsCheersClip}) PlayOneShotSFX(clip);
    SayInEnglish(levelCompleteClip);
}

void MazeHuntAudioController::PlayIdleHintVoice(int index)
{
    Stop("intro");
    // The index may grow without end, as it wraps: with three clips, 4 gives the clip at 1. The
    // list must hold at least one clip.
    if (wanted) Run(Introduce(idleHintClips[size_t(index) % idleHintClips.size()]), "intro");
    else if (IsEnglishLocale()) Say(goToFlagClip);
    else gamePlaySound::Instance->MotivationalAudio();
}

void MazeHuntAudioController::StopAll()
{
    // What is still waiting is ended before the sources are silenced.
    StopRoutines();
    CancelAll();
    for (auto& source : {effects, voice, feet}) source->Stop();
}
