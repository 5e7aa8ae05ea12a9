#pragma once
#include "kit/ui/image.h"

/// Shreds fly where a balloon was, in its colour: "red" for what was "balloon_red".
void BurstBalloon(Object& place, const std::string& colour);
/// The same for the picture of a balloon, which is gone then.
void BurstBalloon(Image& balloon);
