#pragma once
#include "game/rooms/PomboRoomCharacterAnimations.h"

/// A room next door. Pombo shows everybody who lives there; then each of them answers a touch, and speaks up when nobody does
/// anything for a while.
class SideRoom : public Component {
public:
    /// Pombo is on his way, and will be here in so many seconds.
    void Enter(float walk);
    void Leave();
    /// Somebody is tapped, or a thing.
    void OnChacterButtonClick(const std::string& name);
    void WhenTouched();
    virtual bool IsDancing() const { return false; }

protected:
    void Bind(Binder& b) override;
    void AtFirstFrame() override;

    virtual void Prepare() {}                               // before he is there
    virtual Routine Introduce() = 0;
    virtual Routine PassTime() = 0;                 // when nobody has done anything for a while
    virtual void Reset() {}                                 // whatever is under way has ended

    /// Somebody says a line and shows it; then he is himself again.
    Routine Say(std::string who, std::string clip, std::string line);
    /// Pombo tells who it is, and that one is glad about it.
    Routine Present(std::string who, std::string clip, std::string line, std::string joy = "laugh");
    void Play(const std::string& who, const std::string& clip);
    void Rest(const std::string& who);
    Ref<Skeleton> Figure(const std::string& who) const;
    /// The next of what somebody has to say.
    Routine SayNext(std::string who);

    PomboRoomCharacterAnimations& Pombo() const;

    std::string pointing = "point_side";                    // from where he stands to the others
    float pause = 3;                                        // seconds between two of those

private:
    Routine Begin(float walk);
    Routine Turns(float after);
    Routine Answer(std::string who);
    void Quiet();
    void Nudge(const std::string& who);
    void OnClickonPhotoFrame(const std::string& seen);
    Routine Remember();

    Ref<Object> bar;
    std::vector<Ref<Skeleton>> people;
    std::string photo, photoLine;                           // he has something to say about this one
    std::string speaker;                                    // answers a touch, and may finish
    std::map<std::string, size_t> said;
    bool isHere = false, isIntroducing = false;
};

class FamilyRoomAnimations : public SideRoom {
    void AtCreation() override { pointing = "point_side/left"; }
    Routine Introduce() override;
    Routine PassTime() override;

    int turn = 0;                                        // whose turn it is
};

class FreindsRoomAnimations : public SideRoom {
public:
    bool IsDancing() const override { return isDancing; }

private:
    void Bind(Binder& b) override { SideRoom::Bind(b), b("DanceLoopSound", DanceLoopSound); }
    void AtCreation() override { pause = 10; }
    void Prepare() override;
    Ref<Tween> BringDragon(float seconds);
    Routine Introduce() override;
    Routine Laugh(std::string who, std::string clip, std::string pombos, std::string line);
    Routine PassTime() override;
    void Reset() override;

    Clip DanceLoopSound;
    int nextDance = 0;                                // the next dance
    bool isDancing = false;
    bool isHiding = false;                                  // Dravo, until he comes running
};
