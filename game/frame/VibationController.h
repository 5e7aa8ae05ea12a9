#pragma once
#include "kit/kit.h"

/// Short pulses that a hand feels, unless a parent has switched them off.
class VibationController {
public:
    static void Vibrate();
};
