#include "engine/world/debug_lines.h"

#include "engine/base/services.h"
#include "engine/scene/frame_steps.h"
#include "engine/scene/frame_time.h"

namespace engine {

DebugLines::DebugLines() {
  // Before anything in the frame draws: the lines of the last one have been seen by then.
  GetService<FrameSteps>().Add(FrameStep::PointerEvents, [this] {
    const float passed = GetService<FrameTime>().unscaledDeltaTime;
    std::erase_if(lines_, [passed](DebugLine& line) { return (line.duration -= passed) <= 0; });
  });
}

}  // namespace engine
