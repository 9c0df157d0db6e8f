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
    std::erase_if(lines_, [passed](DebugLine& line) { return (line.duration -= passed) <= 0; });
  });
}

}  // namespace engine
