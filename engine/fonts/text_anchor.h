#pragma once

#include "engine/type/enumeration.h"

namespace engine {

// How content is aligned within a larger rectangle.
enum class TextAnchor {
  UpperLeft = 0,
  UpperCenter = 1,
  UpperRight = 2,
  MiddleLeft = 3,
  MiddleCenter = 4,
  MiddleRight = 5,
  LowerLeft = 6,
  LowerCenter = 7,
  LowerRight = 8
};
ENGINE_ENUMERATION(TextAnchor, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter,
                   MiddleRight, LowerLeft, LowerCenter, LowerRight);

// How much of the free space is on the left of the content: 0, 0.5 or 1.
constexpr float GetFractionOnLeft(TextAnchor anchor) {
  return static_cast<float>(static_cast<int>(anchor) % 3) / 2;
}
// How much of the free space is above the content: 0, 0.5 or 1.
constexpr float GetFractionAbove(TextAnchor anchor) {
  return static_cast<float>(static_cast<int>(anchor) / 3) / 2;
}

}  // namespace engine
