#pragma once
#include "game/modes/fireflies/FireflyController.h"
#include "game/modes/fireflies/FireflyLevels.h"
#include "kit/draw/particles.h"

/// A jar that wants as many fireflies as its badge says. Open, it breathes light.
class JarController : public Component {
public:
    int TargetCount = 0;
    Ref<Object> DropZone;

    /// Empty, shut, and not to be seen until it pops in.
    void Configure(FireflyJarColor colour, int target);
    int CurrentCount() const { return int(placed.size()); }
    bool IsFull() const { return CurrentCount() >= TargetCount; }
    bool IsLocked() const { return isLocked; }
    bool IsOpen() const { return object->IsShown() && !isLocked && !IsFull(); }
    void Unlock() { isLocked = false; }

    /// Its place in the jar; none when that is full.
    std::optional<Vec3> TryAccept(FireflyController& firefly);
    std::vector<Ref<FireflyController>> LetAllGo() { return std::exchange(placed, {}); }

    Routine PlayIntroPop();
    Routine OpenLid();
    Routine CloseLid();
    void SetHighlight(bool on);                             // it could take the firefly in the hand
    void SetGlow(bool on);
    void PlayCountPopup();
    Routine PlayCorrectFeedback();
    void PlayWrongShake();
    void PulseBadge() { Punch(0.15f, 0.4f); }
    Routine PlayCompletionGlow();
    Routine Shrink();

private:
    void Bind(Binder& b) override;
    void EachFrame() override;
    void ShowLight();
    Motion Punch(float by, float seconds);
    Vec3 GetDistributedJarPosition() const;

    Ref<Object> fireflySlotsRoot, capTransform, countPopup;
    Ref<Image> badgeCircleImage, glowOverlay;
    Ref<Text> badgeNumberText;
    Ref<Particles> correctParticle, wrongParticle;
    std::vector<Sprite> caps, circles;

    std::vector<Ref<FireflyController>> placed;
    std::vector<Vec3> places;
    bool isLocked = true, isLidOpen = false, isLit = false, isPointedOut = false;
};
