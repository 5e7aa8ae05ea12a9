#pragma once
#include "game/gameplay/MainScreen_Pombo.h"
#include "kit/kit.h"
#include "kit/sound/sound.h"
#include "kit/ui/pointers.h"

/// A surprise between two items: twelve balloons round Pombo, for the child to pop. Each pop is the next tone of a tune. What nobody
/// touches for a while pops by itself.
class PomboBalloonPopScreen : public Component {
public:
    void RightBalloonPop(Object& balloon, bool isAuto);

private:
    void Bind(Binder& b) override { b("BalloonParent", BalloonParent)("lstPopSounds", lstPopSounds); }
    void AtFirstFrame() override;
    void WhenDisabled() override { MainScreen_Pombo::TakeBackFrom(*object); }

    Routine StartAnimation();
    void WaitAgain(float patience);
    Routine AutoPopAllBalloons(float patience);
    Routine OnCloseClick();

    Ref<Object> BalloonParent;
    std::vector<Clip> lstPopSounds;
    int popped = 0;
    bool isPatient = true;                                  // the balloons wait for the child
};

/// One of the twelve.
class BalloonExplosionCC : public Component, public HandlesPress {
    void OnPress(Pointer&) override { object->Above<PomboBalloonPopScreen>()->RightBalloonPop(*object, false); }
};
