/*
 * Vibrate goes through HasVibrator, so a failing device throws and a missing one silently records
 * nothing.
 */
#include "engine/platform/vibrator.h"

#include <utility>

#include "engine/base/errors.h"

namespace engine {

bool Vibrator::HasVibrator() const {
  // Takes precedence over `available`.
  if (failing) {
    throw InvalidOperationError("The vibrator does not answer.");
  }
  return available;
}

void Vibrator::Vibrate(std::vector<std::int64_t> pattern, std::int32_t repeatIndex) {
  if (HasVibrator()) {
    vibrations.Add({std::move(pattern), repeatIndex});
  }
}

}  // namespace engine
