#pragma once
#include "kit/draw/camera.h"

/// Sky and hills go along with the camera, the farther the slower. They stay as large when the camera sees more.
class SetupBackGround : public Component {
public:
    float way = 0;                                          // that the world itself has moved on

private:
    void Bind(Binder& b) override { b("camera", camera)("layers", layers)("shares", shares)("calm", calm); }
    void BeforeDrawing() override;

    Ref<Camera> camera;
    std::vector<Ref<Object>> layers;                        // each has its picture twice, side by side
    std::vector<float> shares;                              // of the ground's speed
    float calm = 0;                                         // the height at which the camera mostly is
};
