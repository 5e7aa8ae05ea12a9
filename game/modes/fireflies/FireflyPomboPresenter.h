#pragma once
#include "kit/kit.h"
#include "kit/motion/skeleton.h"

/// Pombo beside the jars. He speaks English only; in all languages he claps, shakes his head and waves.
class FireflyPomboPresenter : public Component {
public:
    Routine PlayEntry();
    /// Answers how long it takes; 0 when he has nothing to say in this language.
    float Tell(const std::string& clip, const Clip& words);
    void PlayCorrect() { Play("Firefly/Clapping"); }
    void PlayNoNoNo();
    void PlayLevelComplete() { Play("Firefly/Po_N_Win_celebretion_Woo_hoo"); }
    void PlayWave() { Play("Firefly/Front_Hi"); }

private:
    void Bind(Binder& b) override { b("lion", lion); }
    void WhenEnabled() override;
    void Play(const std::string& clip);

    Ref<Skeleton> lion;
};
