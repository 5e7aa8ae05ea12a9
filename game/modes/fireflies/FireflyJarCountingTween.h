#pragma once
#include "kit/kit.h"

/// The motions of the fireflies and their jars. Each can be awaited, and goes from where it is told to.
namespace FireflyJarCountingTween {

inline constexpr auto EaseOutCubic = OutCubic, EaseInOutSine = InOutSine;
inline constexpr auto EaseOutBack = OutBack;

Motion AnchorPos(Ref<Object> thing, Vec3 from, Vec3 to, float seconds, Ease ease = EaseOutCubic);
Motion Scale(Ref<Object> thing, Vec3 from, Vec3 to, float seconds, Ease ease = EaseOutCubic);
/// Larger by so much of itself, and back.
Motion PunchScale(Ref<Object> thing, float punch, float seconds);
/// From side to side, and ever less.
Motion ShakePositionHorizontal(Ref<Object> thing, float seconds, float strength, int oscillations);

}
