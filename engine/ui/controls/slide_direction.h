#pragma once

#include <glm/vec2.hpp>
#include <optional>

#include "engine/type/enumeration.h"
#include "engine/ui/pointer/pointer_event.h"
#include "engine/ui/rect_transform.h"

namespace engine {

// Where a slider or a scrollbar has its end.
enum class SlideDirection { LeftToRight = 0, RightToLeft = 1, BottomToTop = 2, TopToBottom = 3 };
ENGINE_ENUMERATION(SlideDirection, LeftToRight, RightToLeft, BottomToTop, TopToBottom);

// The index of the axis in a vector.
constexpr int GetAxis(SlideDirection direction) {
  return direction == SlideDirection::LeftToRight || direction == SlideDirection::RightToLeft ? 0
                                                                                              : 1;
}

// Spans the element from one fraction of its parent's length to another; the other axis stays.
void PlaceAlong(SlideDirection direction, const Ref<RectTransform>& element, float start,
                float end);

// How far along its parent the pointer would have the element's centre, when it holds the element
// at the grip, in its own units from its centre. Nothing when the parent has no room.
std::optional<float> GetFractionBelow(SlideDirection direction, const RectTransform& element,
                                      const PointerEventData& data, const glm::vec2& grip);

// Where within the element the pointer takes hold of it; its centre when it is elsewhere.
glm::vec2 GetGrip(const RectTransform& element, const PointerEventData& data);

}  // namespace engine
