#pragma once

// Frame times for animations of the user interface.
namespace Brumbold::Helper::TimeHelper {

// 1/15 s.
inline constexpr float maximumDeltaTime = 0.06666667f;

// The unscaled duration of this frame in seconds, capped so that animations don't jump after a long
// frame.
float CappedUnscaledDeltaTime();

}  // namespace Brumbold::Helper::TimeHelper
