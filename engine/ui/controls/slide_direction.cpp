/*
 * Converts between fractions along a slide direction and positions in a parent rectangle.
 * PlaceAlong writes fractions into anchors, while GetPointerFraction turns a pointer position back
 * into a fraction, using the grip that GetGrip measured at the start of the drag. Both mirror the
 * fraction for reversed directions, so callers never need to.
 */
#include "engine/ui/controls/slide_direction.h"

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
  // Anchors are measured from the left and from the bottom.
  const bool isReversed = IsReversed(direction);
  const int axis = GetAxis(direction);
  glm::vec2 min = element->GetAnchorMin();
  glm::vec2 max = element->GetAnchorMax();
  // Mirroring also swaps the ends, which keeps min below max: 0 to 0.3 from right to left becomes
  // 0.7 to 1.
  min[axis] = isReversed ? 1 - end : start;
  max[axis] = isReversed ? 1 - start : end;
  element->SetAnchorMin(min);
  element->SetAnchorMax(max);
}

std::optional<float> GetPointerFraction(SlideDirection direction, const RectTransform& element,
                                        const PointerEventData& data, const glm::vec2& grip) {
  const Ref<RectTransform> track = element.GetParent().As<RectTransform>();
  if (!track) {
    return std::nullopt;
  }
  const int axis = GetAxis(direction);
  const float trackLength = track->GetRectangle().Size()[axis];
  const std::optional<glm::vec2> point =
      ScreenPointToLocalPoint(*track, data.position, data.GetPressCamera());
  if (!point || trackLength <= 0) {
    return std::nullopt;
  }
  // On a track from -100 to 100, a pointer at 60 with a grip of 10 gives 150 of 200, so 0.75, or
  // 0.25 if reversed. The result isn't clamped and leaves the range 0 to 1 when the pointer passes
  // an end.
  const glm::vec2 offset = *point - grip - track->GetRectangle().Min();
  const float fraction = offset[axis] / trackLength;
  return IsReversed(direction) ? 1 - fraction : fraction;
}

glm::vec2 GetGrip(const RectTransform& element, const PointerEventData& data) {
  const std::optional<glm::vec2> point =
      ScreenPointToLocalPoint(element, data.position, data.GetPressCamera());
  if (!point || !element.GetRectangle().Contains(*point)) {
    // The pointer is beside the element, so it takes hold of the element's centre.
    return {0, 0};
  }
  return *point - element.GetRectangle().Centre();
}

}  // namespace engine
