#pragma once
#include "game/frame/gamePlaySound.h"
#include "kit/draw/particles.h"
#include "kit/kit.h"
#include "kit/motion/skeleton.h"
#include "kit/ui/pointers.h"

/// Pombo or Zuli at the table. He stands behind one of the two plates and wishes for so many pieces of its food; he eats no other.
class FeedTheFruitsMode_DropZone : public Component {
public:
    int demandCount = 0;                                    // what he still wants
    bool isLeft = false;                                    // of the middle of the table

    const std::string& Who() const { return figure->figure; }
    /// What he does towards the other one, he does to the other side when he stands on the right.
    float Do(const std::string& clip);
    void Dance(const std::string& steps) { figure->Play(steps, true); }     // until he does something else
    float Say(const std::string& line) { return SayInEnglish(*this, *figure, line, "mode_feethefruits"); }
    /// From beside the screen to his place, or back.
    Routine Walk(bool in);
    void Eat(Object& piece, Sprite crumb);
    /// Looks forward to a piece when it comes near; with none he is himself again.
    void Await(Ref<Object> piece);

    bool IsUnder(const Pointer& finger) const { return finger.IsOn(*mouth); }
    Object& Mouth() const { return *mouth; }

private:
    void Bind(Binder& b) override { b("figure", figure)("mouth", mouth)("crumbs", crumbs); }
    void AtFirstFrame() override;
    Routine IdleLoop();

    Ref<Skeleton> figure;
    Ref<Object> mouth;
    std::vector<Ref<Particles>> crumbs;                     // they hop out to both sides
    bool isHungry = false;
};
