#pragma once
#include "kit/kit.h"
#include "kit/sound/sound.h"
#include "kit/ui/pointers.h"

class PomboRoomRewamp;

/// A light that blinks.
class LightAnimPomboRoom : public Component {
    void Bind(Binder& b) override { b("LightImage", LightImage); }
    void WhenEnabled() override { Run(AnimateLights()); }
    Routine AnimateLights();

    Ref<Object> LightImage;
};

/// Something in a room that answers every touch, each thing in its own way:
///     <RoomThing does="hop" sounds="TeddySound"/>
class RoomThing : public Component, public HandlesTap {
public:
    void OnTap(Pointer&) override;

private:
    void Bind(Binder& b) override
    {
        b("does", does)("sounds", sounds)("effect", effect)("seconds", seconds)("follows", follows)
         ("isPlayedWith", isPlayedWith)("insteadOf", insteadOf);
    }
    void AtFirstFrame() override { if (insteadOf) insteadOf->Hide(); }

    std::string does = "hop";
    std::vector<Clip> sounds;                               // they take turns
    size_t heard = 0;
    std::string effect;                                     // a template: stars, hearts
    float seconds = 1;                                      // until something can be touched again
    std::string follows;                                    // a handler of its room, called with the picture that was seen
    bool isPlayedWith = true;                               // not while all dance, and who speaks falls silent; else it only adorns
    Ref<Object> insteadOf;                                  // in its season it stands in the place of this one
};
