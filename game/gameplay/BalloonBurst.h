#pragma once
#include "kit/kit.h"

/// Shreds fly where a balloon was, in its colour: "red" for what was "balloon_red".
void BurstBalloon(Object& place, const std::string& colour);
