#pragma once
#include "kit/kit.h"
#include "kit/ui/image.h"

/// A picture that looks different on each track. Of several for one track a ride shows one, drawn by lot.
class TrackManager : public Component {
    void Bind(Binder& b) override { b("track1", track1)("track2", track2)("color1", color1)("color2", color2); }
    void WhenEnabled() override;
    void ChangeTracks(int track);

    std::vector<Sprite> track1, track2;
    Color color1, color2;
    const size_t lot = size_t(Random(2));
};
