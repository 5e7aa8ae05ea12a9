#pragma once
#include "kit/kit.h"
#include "kit/motion/skeleton.h"
#include "kit/sound/sound.h"

/// What Pombo performs in person. He rises from below, plays, sinks again, and the game goes on.
class ManagePomboParent : public Component {
public:
    static inline Ref<ManagePomboParent> Instance;

    // Run these on the screen that shows him: they end with it.
    Routine StartJumpAnimation(Ref<Object> screen);
    Routine StartBalloonReleaseAnimation(Ref<Object> screen);
    Routine StartPickabooAnimation(Ref<Object> screen);

private:
    void AtCreation() override;

    Routine Rise(Ref<Object> screen, Vec3 place);
    Routine Act(std::string clip);                          // and waits for its end
    Routine Sink();
    Routine Peek(Ref<Object> screen, int place);
    void Speak(const std::string& line);
    void Hop();

    Ref<Skeleton> pombo;
    Ref<SoundSource> src_audio;
    int hops = 0, peeks = 0;
    Subscription whenSomethingHappens;
};
