#include "framework/ui/scrolling/scroll_target.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/scene/frame_time.h"

namespace Brumbold::Ui {

ScrollTarget::ScrollTarget(const ScrollRect& view, const engine::RectTransform& content,
                           const glm::vec2& point)
    : contentHeight_(content.GetRectangle().height) {
  const engine::Rectangle& area = content.GetRectangle();
  // The viewport's lower left corner can be anywhere between these points.
  const glm::vec2 start = area.Min();
  const glm::vec2 end = area.Max() - view.GetViewport()->GetRectangle().Size();
  for (int axis = 0; axis < 2; ++axis) {
    // Content that fits the viewport cannot scroll.
    if (end[axis] > start[axis]) {
      position_[axis] = engine::InverseLerp(start[axis], end[axis], point[axis]);
    }
  }
}

glm::vec2 ScrollTarget::GetNextPosition(const ScrollRect& view, float smoothing) const {
  const float seconds = engine::GetService<engine::FrameTime>().deltaTime;
  return engine::Lerp(view.GetNormalisedPosition(), position_, 1 - std::pow(smoothing, seconds));
}

float ScrollTarget::GetSquaredDistance(const glm::vec2& position) const {
  const glm::vec2 difference = position - position_;
  return glm::dot(difference, difference);
}

float ScrollTarget::GetSquaredTolerance(float minTolerance) const {
  // If normalised positions differ by 1 / contentHeight_, they are less than one unit apart.
  const float squaredDifference = 1 / (contentHeight_ * contentHeight_);
  return std::max(squaredDifference, minTolerance);
}

}  // namespace Brumbold::Ui
