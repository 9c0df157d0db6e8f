#pragma once

namespace Brumbold {

// Results of Component::GetFrameOrder for the framework's own work. Lower numbers run earlier in
// each frame. Most other components return 0, so they run after the framework. Only the scaling of
// canvases runs before the framework.
enum FrameOrder : int {
  UpdateDispatchOrder = -3,
  ExecutionQueueOrder = -2,
  TouchOrder = -1,
};

}  // namespace Brumbold
