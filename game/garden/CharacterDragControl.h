#pragma once
#include "kit/kit.h"
#include "kit/motion/skeleton.h"
#include "kit/sound/sound.h"

class GardenStateInfo;

enum class CharacterName { Pombo, Zuli };
constexpr auto Names(CharacterName) { return std::array{"Pombo", "Zuli"}; }

enum class Status { Intro, Idle, Walking, Dragged, Thrown, Activity };

/// One of the two friends on the meadow. His object stands where his feet are.
class CharacterDragControl : public Component {
public:
    CharacterName characterName = CharacterName::Pombo;
    Status CurrentStatus = Status::Idle;
    Ref<Skeleton> CharcterSkeleton;

    /// A clip by the name that Pombo has for it; Zuli plays her own. Answers how long it takes.
    float Do(const std::string& clip, bool loops = false);

    /// A sound or a line out of the garden's pack, by Pombo's name for it; Zuli has her own where the pack has one. Nothing of
    /// him is heard while he is out of view.
    void Sound(const std::string& name);
    /// Any of those that are called so with a number behind: each once, then all again.
    void SoundAnyOf(const std::string& name);
    void SoundLoop(const std::string& name);        // until he is quiet, or does it with another
    void BeQuiet();

    void SetRayCastStatus(bool canBeLifted);

    /// Into the middle of a seat, in its size; or onto the meadow, with his feet on this strip and as large as one is there.
    void Sit(Object& seat);
    void StandOn(Object& strip);
    /// Nothing is left of what he did. He stands about, and goes for a walk by and by.
    void BecomeIdle();

private:
    void Bind(Binder& b) override;

    bool mayBeLifted = true;
};
