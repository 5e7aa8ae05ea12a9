#pragma once
#include "kit/kit.h"
#include "kit/physics/physics.h"
#include "kit/sound/sound.h"

/// Its children stand in another order from now on.
void ShuffleChildren(Object& parent);

/// Its children take turns, each time that it shows, in an order of their own on each visit.
class RandomDesignContainer : public Component {
    void AtCreation() override { ShuffleChildren(*object); }
    void WhenEnabled() override;

    size_t count = 0;                                       // the next one
};

/// Puts the same thing at many places, anew each time that it shows: what was taken is there again.
class PositionHelper : public Component {
    void Bind(Binder& b) override { b("dummyObject", dummyObject)("places", places); }
    void WhenEnabled() override;
    void WhenDisabled() override;

    std::string dummyObject;                                // one of the scene's "Items"; Pombo knows it by this name
    std::vector<Vec3> places;
};

/// A token that is left over goes when all are caught.
class PickUpListener : public Component {
    void WhenEnabled() override;
};

/// Carries who comes from above. Who runs past in front of it does not bump into it.
class Platform : public Component {
    void EachPhysicsStep() override;
};

/// The mushroom gives way under him.
class PumpkingJump : public Component, public HandlesContact {
    void OnMeet(Object& other) override;
};

/// Two halves that come down while Pombo waits.
class BridgeAnimator : public Component {
public:
    static inline Event<> BridgeCLosed;

private:
    void Bind(Binder& b) override { b("Left", Left)("Right", Right)("BridgeAudio", BridgeAudio)("raised", raised); }
    void WhenEnabled() override;
    void Runner_InitialRunComplete();

    Ref<Object> Left, Right;
    Clip BridgeAudio;
    float raised = 75;                                      // degrees
};

/// The car that the child drives stands where a run begins.
class CarHelper : public Component {
    void WhenEnabled() override;
};
