#include "engine/world/debug_lines.h"

#include "engine/base/services.h"
#include "engine/scene/frame_steps.h"
#include "engine/scene/frame_time.h"

namespace engine {

DebugLines::DebugLines() {
  // Remove old lines before anything in this frame adds new ones. Those of the last frame have been
  // drawn by now.
  GetService<FrameSteps>().Add(FrameStep::PointerEvents, [this] {
    const float passed = GetService<FrameTime>().unscaledDeltaTime;
    std::erase_if(lines_, [passed](DebugLine& line) { return (line.duration -= passed) <= 0; });
  });
}

}  // namespace engine
