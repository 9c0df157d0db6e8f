#pragma once

#include <cmath>

#include "engine/ui/pointer/pointer_event.h"

namespace engine {

// How far the wheel was turned, for what has but one direction: down and to the right lead onwards.
inline float GetStepsOnwards(const PointerEventData& data) {
  const glm::vec2& steps = data.scrollDelta;
  return std::abs(steps.x) > std::abs(steps.y) ? steps.x : -steps.y;
}

}  // namespace engine
