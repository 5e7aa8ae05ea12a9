#pragma once
#include "kit/kit.h"
#include "kit/ui/pointers.h"

/// A pad with its rocket. It gets a number, the rocket hovers, and at the end it lifts off.
class AscendingOrderRocketSlot : public Component {
public:
    void ResetForRound();
    void PlayEntry(float delay);
    void SetHighlight(bool on);
    void Fill(int value);
    void PlayLiftOff();
    /// Pad and rocket together, and a little more: small hands aim roughly.
    bool IsUnder(const Pointer& finger) const;
    Ref<Object> Pad() const { return pad; }

    static constexpr float ignitionTime = 0.5f, liftDuration = 0.7f;

private:
    void Bind(Binder& b) override;
    void AtCreation() override;
    void EachFrame() override;

    Ref<Object> pad, glow, rocket, flame;
    std::vector<Ref<Object>> smoke;
    Ref<Text> numberText;
    std::vector<Sprite> flameSprites;
    Sprite waiting, turn;
    Vec3 rocketHome;
};
