#pragma once

namespace Brumbold {

// The order in which the framework does its own work in each frame. Canvases are scaled before it.
// Everything else follows in the order of creation.
enum FrameOrder : int {
  UpdateDispatchOrder = -3,
  ExecutionQueueOrder = -2,
  TouchOrder = -1,
};

}  // namespace Brumbold
