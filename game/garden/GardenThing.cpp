#include "game/frame/gamePlaySound.h"
#include "game/garden/AudioControlNewCC.h"
#include "game/garden/BackGroundMoving.h"
#include "kit/draw/particles.h"
#include "kit/motion/animator.h"
#include "kit/ui/pointers.h"

/// Something on the meadow that answers a tap in its own way: as its machine says, with its sound, and with what falls or flies
/// from it.
class GardenThing : public Component, public HandlesTap {
    void Bind(Binder& b) override { b("sound", sound)("leaves", shower)("notes", shower); }

    void OnTap(Pointer&) override
    {
        auto& motions = *object->Get<Animator>();
        motions.Play(motions.LengthOf(object->name) > 0 ? object->name : "Touch");
        if (shower) shower->Play();
        PlayBeside(*BackGroundMoving::Instance, AudioControlNewCC::Find(sound.empty() ? object->name : sound));
    }

    std::string sound;                                      // none: it is called like the thing
    Ref<Particles> shower;
};
REGISTER(GardenThing)
