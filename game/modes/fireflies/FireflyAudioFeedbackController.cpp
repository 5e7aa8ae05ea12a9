#include "game/modes/fireflies/FireflyAudioFeedbackController.h"
#include "game/savedata/AudioManager.h"

REGISTER(FireflyAudioFeedbackController)

void FireflyAudioFeedbackController::Bind(Binder& b)
{
    b("vocalHelpPomboFillJars", vocalHelpPomboFillJars)("vocalLetsFillThisJar", vocalLetsFillThisJar)
     ("vocalThatJarIsFull", vocalThatJarIsFull)("vocalTryAnotherJar", vocalTryAnotherJar)
     ("vocalYouFilledAllJars", vocalYouFilledAllJars)("happySounds", happySounds)("wrongAnswerClip", wrongAnswerClip)
     ("wrongBeeVoiceClip", wrongBeeVoiceClip)("wingsGoingOutsideClip", wingsGoingOutsideClip)
     ("pomboNoNoNoClip", pomboNoNoNoClip)("pomboClappingClip", pomboClappingClip)("lidOpenClip", lidOpenClip)
     ("lidCloseClip", lidCloseClip)("victoryConfettiPopClip", victoryConfettiPopClip)
     ("happyEndingMusicClip", happyEndingMusicClip)("characterAppearClip", characterAppearClip)
     ("tileMoveSoundClip", tileMoveSoundClip);
}

/// Music: who has switched off the sounds alone still hears it.
void FireflyAudioFeedbackController::PlayLevelComplete()
{
    if (AudioManager::IsBGMusicOn) object->Get<SoundSource>()->PlayOnce(happyEndingMusicClip);
}

Routine FireflyAudioFeedbackController::PlayWrongSequence()
{
    Play(wrongAnswerClip);
    co_await Seconds(0.1f);
    Play(wrongBeeVoiceClip);
}

float FireflyAudioFeedbackController::PlayCelebrationPraise()
{
    auto praise = gamePlaySound::PraiseWord();
    Play(praise);
    return AudioManager::IsBtnSound ? praise.seconds : 0;
}
