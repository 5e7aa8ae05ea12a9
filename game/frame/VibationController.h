#pragma once
#include "kit/kit.h"

/// Pulses that a hand feels.
class VibationController : public Singleton<VibationController> {
public:
    void Vibrate();                                         // shortly, unless a parent has switched it off

    // Who asks for these looks at the parents' switch ("IsVibrationEnabled") first.
    void Vibrate(int milliseconds);
    /// Pauses and pulses in turn, a pause first. From `repeat` on it begins anew, until it is cancelled; -1 plays it once.
    void Vibrate(std::vector<int> pattern, int repeat);
    void vibrator_Cancel();
    bool HasVibrator() const;

private:
    Routine Play(std::vector<int> pattern, int repeat);

    Ref<Running> playing;
};
