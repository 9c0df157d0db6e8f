/*
 * Limits the engine's unscaled frame time to maximumDeltaTime: a frame of 0.5 s counts as about
 * 0.067 s.
 */
#include "framework/time/time_helper.h"

#include <algorithm>

#include "engine/base/services.h"
#include "engine/scene/frame_time.h"

namespace Brumbold::Helper::TimeHelper {

float CappedUnscaledDeltaTime() {
  return std::min(engine::GetService<engine::FrameTime>().unscaledDeltaTime, maximumDeltaTime);
}

}  // namespace Brumbold::Helper::TimeHelper
