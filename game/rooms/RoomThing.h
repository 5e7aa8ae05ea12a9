#pragma once
#include "kit/kit.h"
#include "kit/sound/sound.h"
#include "kit/ui/pointers.h"

class PomboRoomRewamp;

/// Something in a room that answers every touch, each thing in its own way:
///     <RoomThing does="hop" sounds="TeddySound"/>
class RoomThing : public Component, public HandlesTap {
public:
    void OnTap(Pointer&) override;

private:
    void Bind(Binder& b) override { b("does", does)("sounds", sounds)("seconds", seconds)("follows", follows); }

    std::string does = "hop";
    std::vector<Clip> sounds;                               // any of them
    float seconds = 1;                                      // until something can be touched again
    std::string follows;                                    // a handler of its room, called with the picture that was seen
};
