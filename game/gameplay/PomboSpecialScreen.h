#pragma once
#include "game/gameplay/MainScreen_Pombo.h"
#include "kit/kit.h"

/// A surprise between two items: Pombo comes in person. Three in a row are three different performances.
class PomboSpecialScreen : public Component {
    void AtFirstFrame() override { Run(StartPomboAnimation()); }
    void WhenDisabled() override { MainScreen_Pombo::TakeBackFrom(*object); }
    Routine StartPomboAnimation();
};
