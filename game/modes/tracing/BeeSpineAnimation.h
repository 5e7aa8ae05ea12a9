#pragma once
#include "kit/kit.h"

/// A small friend who goes along with the finger. He hangs in the air, leans into the way, is glad, or shakes his head.
class BeeSpineAnimation : public Component {
public:
    Ref<Object> goal;                                       // where he wants to go: the end of the stroke

    void Come();
    void GoTo(Vec3 place);
    void Happy();
    void SayNo();
    void Leave();                                           // the number is done

private:
    void Bind(Binder& b) override { b("goal", goal)("body", body); }
    void EachFrame() override;

    Ref<Object> body;
    float lean = 0, wantedLean = 0;
    Vec3 shift;                                             // on top of the hovering
};
