#pragma once

// The frame's time for what moves by itself on the screen.
namespace Brumbold::Helper::TimeHelper {

// 1/15 s.
inline constexpr float maximumDeltaTime = 0.06666667f;

// The unscaled time of this frame, cut after a long one so that nothing leaps.
float CappedUnscaledDeltaTime();

}  // namespace Brumbold::Helper::TimeHelper
