#pragma once
#include "kit/kit.h"
#include "kit/motion/skeleton.h"

/// A small friend who goes along with the finger: he leans into the way, is glad of each stroke, or shakes his head.
class BeeSpineAnimation : public Component {
public:
    Ref<Object> goal;                                       // where he wants to go: the end of the stroke

    void Come();
    void GoTo(Vec3 place);
    void Happy() { React("Companion/Happy"); }
    void SayNo() { React("Companion/Saying_No"); }
    void Leave();                                           // the number is done

private:
    void Bind(Binder& b) override { b("goal", goal)("figure", figure); }
    void EachFrame() override;
    void React(const std::string& clip);

    Ref<Skeleton> figure;
    float lean = 0, wantedLean = 0;
};
