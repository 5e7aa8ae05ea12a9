#pragma once
#include "kit/kit.h"
#include "kit/sound/sound.h"

/// All that is heard in the maze but its tune. Pombo's sentences are English; other languages hear numbers, praise and effects.
class MazeHuntAudioController : public Component {
public:
    void PlayLevelIntro(int number);
    void NotifyPomboMoved();                                        // his feet are heard until he stands
    void PlayCollectFeedback(int number, bool withFeedback);
    void PlayWrongSequence();
    void PlayFlagUnlocked();
    void PlayLevelComplete();
    void PlayIdleHintVoice(int index);                              // what is to be done, once more
    void StopAll();

private:
    void Bind(Binder& b) override;
    void EachFrame() override;
    Routine Introduce(Clip sentence);
    void PlayOneShotSFX(const Clip& clip);
    void Say(const Clip& clip);
    void SayInEnglish(const Clip& clip);

    Ref<SoundSource> effects, voice, feet;
    Clip collectPopClip, wrongBuzzClip, flagAppearClip, confettiPopClip, kidsCheersClip, levelCompleteSfxClip, runLoopClip,
        noNoClip, goToFlagClip, levelCompleteClip, findNumberInstructionClip;
    std::vector<Clip> idleHintClips;
    float positiveFeedbackDelay = 1.05f, runStopDelay = 0.15f;
    double lastMoveTime = -10;
    int wanted = 0;                                                 // none once all are found: then the flag calls
};
