#include "framework/kernel/time_helper.h"

#include <algorithm>

#include "engine/frame_time.h"
#include "engine/services.h"

namespace Brumbold::Helper::TimeHelper {

float CappedUnscaledDeltaTime() {
  return std::min(engine::GetService<engine::FrameTime>().unscaledDeltaTime, maximumDeltaTime);
}

}  // namespace Brumbold::Helper::TimeHelper
