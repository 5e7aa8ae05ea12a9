#pragma once
#include "kit/kit.h"

/// Pombo's small figure: four pictures for each way he walks, one after another by how far he has come. To the left he is mirrored.
class PomboSpriteAnimator : public Component {
public:
    void SetMotion(Vec3 step);
    void FaceFront();
    void PlaySadShake();
    void Beckon();                                                  // one hop: it is he who can be led
    void Rejoice();                                                 // hops until he walks or is put elsewhere

private:
    void Bind(Binder& b) override;
    void AtFirstFrame() override { FaceFront(); }
    void EachFrame() override;
    void Turn(const std::vector<Sprite>& way, float towards);
    void Apply();

    Ref<Image> image;
    std::vector<Sprite> downFrames, upFrames, rightFrames;
    float stride = 22, idleDelay = 0.15f;                           // way between two pictures; seconds until he stands

    const std::vector<Sprite>* frames = nullptr;                    // of the way he looks
    float walked = 0;
    double lastMoveTime = 0;
};
