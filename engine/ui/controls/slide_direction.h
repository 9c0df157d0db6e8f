#pragma once

#include <glm/vec2.hpp>
#include <optional>

#include "engine/type/enumeration.h"
#include "engine/ui/pointer/pointer_event.h"
#include "engine/ui/rect_transform.h"

namespace engine {

// The direction in which the value of a slider or a scrollbar increases.
enum class SlideDirection { LeftToRight = 0, RightToLeft = 1, BottomToTop = 2, TopToBottom = 3 };
ENGINE_ENUMERATION(SlideDirection, LeftToRight, RightToLeft, BottomToTop, TopToBottom);

// Returns the index of the direction's axis in a vector: 0 for x, 1 for y.
constexpr int GetAxis(SlideDirection direction) {
  const bool isHorizontal =
      direction == SlideDirection::LeftToRight || direction == SlideDirection::RightToLeft;
  return isHorizontal ? 0 : 1;
}

// Stretches the element along the direction's axis, from `start` to `end`. Both are fractions of
// the parent's length. The other axis does not change.
void PlaceAlong(SlideDirection direction, const Ref<RectTransform>& element, float start,
                float end);

// Returns where the centre of a dragged element belongs: 0 is the start of its parent, 1 is the
// end. `grip` is the result of GetGrip when the drag began. Returns nullopt if the parent has no
// length.
std::optional<float> GetPointerFraction(SlideDirection direction, const RectTransform& element,
                                        const PointerEventData& data, const glm::vec2& grip);

// Returns the point at which the pointer holds the element, relative to its centre, or 0 if the
// pointer is outside of the element.
glm::vec2 GetGrip(const RectTransform& element, const PointerEventData& data);

}  // namespace engine
