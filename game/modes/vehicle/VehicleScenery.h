#pragma once
#include "kit/kit.h"
#include "kit/ui/image.h"

/// Sky and hills go along with the camera, the farther the slower. They stay as large when the camera sees more.
class SetupBackGround : public Component {
    void Bind(Binder& b) override { b("cameraTransform", cameraTransform)("layers", layers)("shares", shares); }
    void BeforeDrawing() override;

    Ref<Object> cameraTransform;                            // the camera itself
    std::vector<Ref<Object>> layers;                        // each has its picture twice, side by side
    std::vector<float> shares;                              // of the road's speed
};

/// A picture that looks different on each track.
class TrackManager : public Component {
    void Bind(Binder& b) override { b("track1", track1)("track2", track2)("color1", color1)("color2", color2); }
    void WhenEnabled() override;
    void ChangeTracks(int track);

    Sprite track1, track2;
    Color color1, color2;
};
