#pragma once
#include "game/frame/gamePlaySound.h"

/// What is heard among the jars.
class FireflyAudioFeedbackController : public Component {
public:
    Clip vocalHelpPomboFillJars, vocalLetsFillThisJar, vocalThatJarIsFull, vocalTryAnotherJar, vocalYouFilledAllJars;

    void PlayPickupSound() { Play(tileMoveSoundClip); }
    void PlayCharacterAppear() { Play(characterAppearClip); }
    void PlayPomboClapping() { Play(pomboClappingClip, 0.2f); }
    void PlayPomboNoNoNo() { Play(pomboNoNoNoClip, 0.4f); }
    void PlayLidOpen() { Play(lidOpenClip); }
    void PlayLidClose() { Play(lidCloseClip, 0.3f); }       // it has some way to fall
    void PlayWingsGoingOutside() { Play(wingsGoingOutsideClip); }
    void PlayHappySound() { Play(happySounds[size_t(Random(int(happySounds.size())))]); }
    void PlayConfettiSound() { Play(victoryConfettiPopClip); }
    void PlayLevelComplete();
    Routine PlayWrongSequence();
    /// A word of praise; answers how long it is.
    float PlayCelebrationPraise();

private:
    void Bind(Binder& b) override;
    void Play(const Clip& clip, float delay = 0) { PlayBeside(*this, clip, delay); }

    std::vector<Clip> happySounds;
    Clip wrongAnswerClip, wrongBeeVoiceClip, wingsGoingOutsideClip, pomboNoNoNoClip, pomboClappingClip, lidOpenClip,
        lidCloseClip, victoryConfettiPopClip, happyEndingMusicClip, characterAppearClip, tileMoveSoundClip;
};
