#pragma once
#include "game/garden/CharacterDragControl.h"

/// A toy on the meadow. It takes one friend at a time, plays its little scene with him, and sets him down beside it.
///
/// How a toy is made:
/// - `content/garden/Toys/Bench.xml` has its pictures, anchored at the bottom. Its foot is on its strip of the meadow; where it stands says
///   `Screen-5.xml`. Its root's size is the area above its foot where a friend can be dropped. The root's scale belongs to the
///   highlight: what moves lies below.
/// - A child "Seat" between the pictures behind its rider and those before him says where he sits, and how large he is there.
/// - A class tells the scene, clip after clip. Names are written as Pombo's; Zuli has her own ("Po_" is "ZL_"):
///     class BenchActivity : public GardenStateInfo {
///         Routine Play() override
///         {
///             co_await Do("Toy_Garden/Po_Seat_Idle");
///             co_await JumpOff();
///         }
///     };
///     REGISTER(BenchActivity)
/// - `sounds.txt` has a sound by its name: it answers a tap.
/// - An event within a clip (`motions.txt`) sounds by its name (`sounds.txt`, `lines.txt`), unless WhenHappens says something else.
///
/// When he is lifted off in the middle, Play ends there, with all that it waits for, the calls of the toy and what moves or
/// sounds of the friend. What it has changed on the toy itself Reset brings back.
class GardenStateInfo : public Component {
public:
    bool IsactivityFree() const { return !_character && isReady; }
    void EnterState(CharacterDragControl& character);
    /// He is lifted off, or the scene is over.
    void ExitState();
    void HighLight(bool on);                        // it breathes under the finger
    void ShowItself();                              // once, with the sound that is called like it

    virtual void WhenHappens(const std::string& event) { _character->Sound(event); }        // within a clip of his

protected:
    virtual Routine Play() = 0;
    virtual void Reset() {}                         // at the end of each scene, wherever that is

    /// A clip of his from beginning to end.
    Routine Do(std::string clip);
    /// Down onto the meadow in front of the toy: Pombo to the left, Zuli to the right. Nobody can lift him meanwhile.
    Routine JumpOff(float distance = 100);
    /// A part that was away comes back in a puff.
    void ReSpawnObjects(Ref<Object> part);

    Ref<CharacterDragControl> _character;           // who plays here now
    bool isReady = true;                            // else nobody can get on, though it is free

private:
    Routine Scene();
};
