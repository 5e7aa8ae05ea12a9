#pragma once
#include "kit/kit.h"
#include "kit/sound/sound.h"
#include "kit/ui/image.h"
#include "kit/ui/pointers.h"

/// Balloons on their ropes, swaying in the wind. When somebody has pricked the first one, a finger can pop the others; and when all
/// are gone, others come.
class BalloonBunch : public Component, public HandlesTap {
public:
    Event<> Back;                                           // with as many balloons as before

    void Begin();                                           // somebody comes with a pin
    void Prick();
    void PopAllTheBallons();                                // if the child has not popped any for a while
    void PopBallonsInBetween();                             // all that are left, one by one
    bool HasBegun() const { return hasBegun; }              // until all are gone

private:
    void Bind(Binder& b) override { b("first", first); }
    void AtFirstFrame() override { whole = All(); }
    void EachFrame() override;
    void OnTap(Pointer& finger) override;

    std::vector<Ref<Image>> All() const;
    void Pop(Ref<Image> balloon);
    Routine PopTheRest();
    Routine BringNewBalloons();
    bool IsInView() const;

    Ref<Image> first;
    std::vector<Ref<Image>> whole;
    bool hasBegun = false, isTheChildsTurn = false, isPopping = false;
    double lastPop = 0, lastBreath = 0;
};
