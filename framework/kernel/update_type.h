#pragma once

namespace Brumbold::Execution {

enum class UpdateType {
  // Called in each frame, late in each frame, and at each fixed physics step.
  Update = 0,
  LateUpdate = 1,
  FixedUpdate = 2,
};

// Returned by an update handler: whether it wants to be called again.
enum class UpdateState { Updating = 0, Finished = 1 };

}  // namespace Brumbold::Execution
