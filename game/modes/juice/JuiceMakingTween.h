#pragma once
#include "kit/kit.h"

/// How things move in the juice kitchen, where that is not the kit's way.
namespace JuiceMakingTween {

/// Rattles about its place, sideways more than up and down, and ever less.
Motion ShakePosition(Ref<Object> thing, float seconds, float strength);
/// Springs up to so much more than its size, and sinks back.
Motion PunchScale(Ref<Object> thing, float punch, float seconds);
/// Fills a picture in spurts, so many a second.
Motion FillAmountWithWobble(Ref<Image> picture, float from, float to, float seconds, float strength, float frequency);
/// Sloshes until it is stopped.
Motion LiquidWobbleLoop(Ref<Object> thing, float amplitude, float frequency);

}
