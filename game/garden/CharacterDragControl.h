#pragma once
#include "kit/kit.h"
#include "kit/motion/skeleton.h"
#include "kit/sound/sound.h"
#include "kit/ui/pointers.h"

class GardenStateInfo;

enum class CharacterName { Pombo, Zuli };
constexpr auto Names(CharacterName) { return std::array{"Pombo", "Zuli"}; }

enum class Status { Intro, Idle, Walking, Dragged, Thrown, Activity };

/// One of the two friends on the meadow; his object stands where his feet are. A finger lifts him, carries him about and drops
/// him onto a toy, or throws him. Left alone he greets, and goes for a walk by and by.
class CharacterDragControl : public Component, public HandlesDrag {
public:
    CharacterName characterName = CharacterName::Pombo;
    Status CurrentStatus = Status::Intro;
    Ref<Skeleton> CharcterSkeleton;
    Ref<GardenStateInfo> toy;                       // on which he is

    /// A clip by the name that Pombo has for it; Zuli plays her own. Answers how long it takes.
    float Do(const std::string& clip, bool loops = false);
    /// Along his strip, in steps that fit.
    Ref<Tween> Go(const std::string& clip, float to, float seconds);

    /// A sound or a line out of the garden's pack, by Pombo's name for it; Zuli has her own where the pack has one. Nothing of
    /// him is heard while he is out of view.
    void Sound(const std::string& name);
    /// Any of several (`Balloon_pop = pop / pop_small`): each once, then all again.
    void SoundAnyOf(const std::string& name);
    void SoundLoop(const std::string& name);        // until he is quiet, or does it with another
    void BeQuiet();

    /// Tapped, he is tickled, whatever he is doing.
    void Giggle();

    void SetRayCastStatus(bool canBeLifted);
    bool IsCharacterDragging() const { return CurrentStatus == Status::Dragged; }

    /// Into the middle of a seat, in its size; or onto the meadow, with his feet on this strip and as large as one is there.
    void Sit(Object& seat);
    void StandOn(Object& strip);
    /// He stands about from now on, perhaps after a last clip.
    void BecomeIdle(const std::string& first = {});

    static inline Event<> Lifted;                   // somebody is in the child's hand

private:
    void Bind(Binder& b) override;
    void AtFirstFrame() override;
    void EachFrame() override;

    void OnDragBegin(Pointer& finger) override;
    void OnDrag(Pointer& finger) override;
    void OnDragEnd(Pointer& finger) override;
    void LetGo(bool isThrown);
    void Swing(float seconds);
    void HandleBackGroundScroll(float seconds);

    Routine Land(Ref<Object> strip, Vec3 speed);
    Routine StandAbout(std::string first);
    Routine Greet();
    Routine Walk();

    Ref<Object> hand;                               // he swings about this point
    Ref<Object> highlighted;
    Vec3 offset, throwBegan, placeBefore;            // from the finger to his feet; where the throw began; where he was before
    double throwTime = 0;
    int finger_ID = -1;
    float sway = 0, swaySpeed = 0;                  // degrees
    float lastX = 0, pace = 0;                      // his place and speed in the frame before
    double lastFrame = 0, gigglesUntil = 0;
    bool isHappyWalking = false, isSeen = true;
};
