#pragma once
#include "kit/kit.h"
#include "kit/sound/sound.h"

/// What has been caught: a shell for each fish, or in a fun level a bar that fills, with an aquarium at its end.
class FishingShelf : public Component {
public:
    void SetCollectedLetters(int number);
    void ShowShells(bool shown);
    void SetColorWhileCollecting();

    void ShowProgress();
    /// Ends when the bar stands there.
    Routine UpdateProgressBar(int caught, int wanted);
    /// The little aquarium shows itself, and flies into the one in the boat.
    Routine OnFunLevelCompleted(Ref<Object> aquarium);

private:
    void Bind(Binder& b) override;
    void ResetProgressBar();

    Ref<Object> CollectdlettersObject, ProgressPanel, fillObject, imgFish, ProgressAquarium;
    Ref<Image> filImage;
    Clip shellSound, barSound, fullSound;
    size_t nextShell = 0;                            // the next shell
};
