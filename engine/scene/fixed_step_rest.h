#pragma once

namespace engine {

// What the fixed steps of this frame have left over for those of the next one. A service; only the
// frame changes it.
struct FixedStepRest {
  // From 0 to 1, of a step.
  float part = 0;
};

}  // namespace engine
