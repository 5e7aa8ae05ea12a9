#pragma once
#include "kit/kit.h"
#include "kit/motion/skeleton.h"
#include "kit/sound/sound.h"

/// What Pombo performs in person. He rises from below, plays, sinks again, and the game goes on.
class ManagePomboParent : public Known<ManagePomboParent> {
public:
    // Run these on the screen that shows him: they end with it.
    Routine StartJumpAnimation(Ref<Object> screen);
    Routine StartBrushAnimation(Ref<Object> screen);
    Routine StartBalloonReleaseAnimation(Ref<Object> screen);
    Routine StartPickabooAnimation(Ref<Object> screen);
    Routine StartBalloonPopAnimation(Ref<Object> screen);   // he stays until he is told to sink
    void LookAtBalloons();
    Routine Sink();

private:
    void Bind(Binder& b) override;
    void AtCreation() override;
    void WhenEnabled() override;
    void WhenDisabled() override { whenSomethingHappens = {}; }

    Routine MakeRoom(float lock);
    Routine Rise(Ref<Object> screen, Vec3 place);
    void Appear(Object& screen, Vec3 place);
    Routine Act(std::string clip);                          // and waits for its end
    void Hear(const std::string& what);
    void Speak(const std::string& line);
    void Hop();
    void LetGo();
    void PopBubble();
    Routine Peek(Ref<Object> place);

    Ref<Skeleton> pombo;
    Ref<Object> stage, hideout;                             // where he performs, and behind what he is
    int hops = 0, landings = 0, flights = 0;
    Subscription whenSomethingHappens;
    Clip laughPombo, peekaboo_In, Tummy1, BalloonRealeaseSound, bubblePop;
    std::vector<Clip> ballSounds;                           // they take turns
};
