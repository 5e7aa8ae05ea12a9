#pragma once
#include "game/gameplay/ModeBase.h"
#include "game/modes/fireflies/FireflyJarCountingController.h"

/// A summer night: fireflies are carried into jars until each has its number.
class FireFliesMode_Gameplay : public ModeBase {
public:
    Routine OnNextButtonClick() override;

private:
    void Bind(Binder& b) override { b("countingController", countingController)("music", music)("clouds", clouds); }
    void AtFirstFrame() override;
    Routine Begin();
    void OnBeforeChangeScreen() override { countingController->Leave(); }

    Ref<FireflyJarCountingController> countingController;
    Clip music;
    Ref<Object> clouds;
};
