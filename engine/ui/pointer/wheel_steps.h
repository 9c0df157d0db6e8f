#pragma once

#include <cmath>

#include "engine/ui/pointer/pointer_event.h"

namespace engine {

// Returns how far the wheel was turned, as one number for content that scrolls along a single axis.
// Positive for down and right.
inline float GetForwardSteps(const PointerEventData& data) {
  const glm::vec2& steps = data.scrollDelta;
  return std::abs(steps.x) > std::abs(steps.y) ? steps.x : -steps.y;
}

}  // namespace engine
