#include "engine/world/debug_lines.h"

#include "engine/base/services.h"
#include "engine/scene/frame_steps.h"
#include "engine/scene/frame_time.h"

namespace engine {

DebugLines::DebugLines() {
  // Remove expired lines early in each frame: the last frame has been drawn, and no new lines have
  // been added yet.
  GetService<FrameSteps>().Add(FrameStep::PointerEvents, [this] {
    const float passed = GetService<FrameTime>().unscaledDeltaTime;
    for (DebugLine& line : lines_) {
      line.duration -= passed;
    }
    std::erase_if(lines_, [](const DebugLine& line) { return line.duration <= 0; });
  });
}

}  // namespace engine
