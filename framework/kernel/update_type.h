#pragma once

namespace Brumbold::Execution {

enum class UpdateType {
  // Update handlers run once per frame, LateUpdate handlers late in each frame, and FixedUpdate
  // handlers at each physics step.
  Update = 0,
  LateUpdate = 1,
  FixedUpdate = 2,
};

// Returned by an update handler: whether it wants to be called again.
enum class UpdateState { Updating = 0, Finished = 1 };

}  // namespace Brumbold::Execution
