#pragma once
#include "game/gameplay/Dragged.h"
#include "kit/sound/sound.h"

class FireflyJarCountingController;

/// How a firefly looks alive: it floats, flaps and breathes light. In flight it leans, every second time backwards.
class FireflyAnimatorDriver : public Component {
public:
    void Face(float side);                                  // 1 is to the right, -1 to the left
    float Facing() const { return figure->scale.x; }
    void PlayMoving();
    void PlayIdle() { Lean(0); }
    void SetGlow(bool bright);
    void BlinkGlow();

private:
    void Bind(Binder& b) override { b("figure", figure)("glow", glow)("farWing", farWing)("nearWing", nearWing); }
    void EachFrame() override;
    void Lean(float angle);

    Ref<Object> figure, farWing, nearWing;
    Ref<Image> glow;
    float phase = Random(0.0f, 10.0f);                      // no two beat together
    bool leansBack = true, isBright = false;
};

/// A firefly. It flies into the sky, waits there to be taken, and sits in a jar until the night is over.
class FireflyController : public Dragged {
public:
    Vec3 SkyPosition;                                       // its place there: a fraction of the sky
    Ref<FireflyAnimatorDriver> Figure;

    bool IsInSky() const { return object->IsShown() && !isPlacedInJar; }
    bool IsEntering() const { return isEntering; }

    Routine PlayEntryAnimation(float seconds);
    void StartReturnToSky() { GoHome(0.4f); }
    void BeginJarPlacement(Object& slots);
    Routine PlaySettleIntoJar(Vec3 slot);
    Routine PlayExitToSkyZigzag(float seconds);

private:
    void Bind(Binder& b) override { Dragged::Bind(b), b("Figure", Figure)("wings", wings); }
    void AtCreation() override;
    void AtFirstFrame() override;
    bool MayBeTaken() override;
    void WhenTaken(Pointer&) override;
    void WhenCarried(Pointer& finger) override;
    void WhenLetGo(Pointer& finger) override;
    void WhenHome() override;

    void FlyAlong(Vec3 from, Vec3 over, Vec3 to, float t);

    Ref<FireflyJarCountingController> game;
    Ref<SoundSource> wings;
    bool isPlacedInJar = false, isEntering = true;
};
