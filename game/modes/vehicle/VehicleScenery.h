#pragma once
#include "kit/kit.h"
#include "kit/ui/image.h"

/// A picture that looks different on each track.
class TrackManager : public Component {
    void Bind(Binder& b) override { b("track1", track1)("track2", track2)("color1", color1)("color2", color2); }
    void WhenEnabled() override;
    void ChangeTracks(int track);

    Sprite track1, track2;
    Color color1, color2;
};
