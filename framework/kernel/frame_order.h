#pragma once

namespace Brumbold {

// The framework's own work comes first in each frame, after the scaling of canvases and in this
// order; everything else follows in the order in which it was created.
enum FrameOrder : int {
  UpdateDispatchOrder = -3,
  ExecutionQueueOrder = -2,
  TouchOrder = -1,
};

}  // namespace Brumbold
