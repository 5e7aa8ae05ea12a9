#pragma once
#include "game/frame/gamePlaySound.h"
#include "kit/kit.h"
#include "kit/motion/skeleton.h"

/// As many fish as the number: they swim in one by one and are counted, laugh, and swim on while a friend comes past.
class FishPatternManager : public Component {
public:
    /// Until the next question can begin.
    Routine SpawnRandomFishPattern(int number);

private:
    void Bind(Binder& b) override;
    void Enter(Object& fish, Vec3 place, int count);
    Routine TriggerCollectiveLaughAnimation();
    void AnimateCharacterSwim();

    std::vector<Sprite> fishTemplates;
    Ref<Object> fish;
    std::vector<Ref<Skeleton>> friends;                     // take turns
    std::vector<Clip> fishLaughClips;
    Clip pomboEntryBubbleSound, pomboComingPositiveToneSound;
    size_t next = 0;
};
