#pragma once

namespace Brumbold {

// Results of Component::GetFrameOrder for the framework's own work. Lower numbers run earlier in
// each frame. Most other components have the number 0, so they run after the framework. Only
// canvases are scaled before it.
enum FrameOrder : int {
  UpdateDispatchOrder = -3,
  ExecutionQueueOrder = -2,
  TouchOrder = -1,
};

}  // namespace Brumbold
