#include "engine/ui/controls/slide_direction.h"

#include <utility>

#include "engine/ui/screen_points.h"

namespace engine {

namespace {

constexpr bool IsReversed(SlideDirection direction) {
  return direction == SlideDirection::RightToLeft || direction == SlideDirection::TopToBottom;
}

}  // namespace

void PlaceAlong(SlideDirection direction, const Ref<RectTransform>& element, float start,
                float end) {
  if (!element) {
    return;
  }
  if (IsReversed(direction)) {
    start = 1 - std::exchange(end, 1 - start);
  }
  const int axis = GetAxis(direction);
  glm::vec2 min = element->GetAnchorMin();
  glm::vec2 max = element->GetAnchorMax();
  min[axis] = start;
  max[axis] = end;
  element->SetAnchorMin(min);
  element->SetAnchorMax(max);
}

std::optional<float> GetPointerFraction(SlideDirection direction, const RectTransform& element,
                                        const PointerEventData& data, const glm::vec2& grip) {
  const Ref<RectTransform> track = element.GetParent().As<RectTransform>();
  const int axis = GetAxis(direction);
  const std::optional<glm::vec2> point =
      track ? ScreenPointToLocalPoint(*track, data.position, data.GetPressCamera()) : std::nullopt;
  if (!point || track->GetRectangle().Size()[axis] <= 0) {
    return std::nullopt;
  }
  const glm::vec2 offset = *point - grip - track->GetRectangle().Min();
  const float fraction = offset[axis] / track->GetRectangle().Size()[axis];
  return IsReversed(direction) ? 1 - fraction : fraction;
}

glm::vec2 GetGrip(const RectTransform& element, const PointerEventData& data) {
  const std::optional<glm::vec2> point =
      ScreenPointToLocalPoint(element, data.position, data.GetPressCamera());
  return point && element.GetRectangle().Contains(*point) ? *point - element.GetRectangle().Centre()
                                                          : glm::vec2(0);
}

}  // namespace engine
