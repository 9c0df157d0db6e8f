#pragma once

#include "framework/ui/scrolling/scroll_rect.h"

namespace Brumbold::Ui {

// A position to which a scroll view moves smoothly.
class ScrollTarget {
 public:
  // Calculates the position at which the viewport's lower left corner is at `point`, or as close to
  // it as the content allows. `point` is in the content's space.
  ScrollTarget(const ScrollRect& view, const engine::RectTransform& content,
               const glm::vec2& point);

  const glm::vec2& GetPosition() const { return position_; }
  // Returns the normalised position after this frame. `smoothing` is the fraction of the distance
  // to the target that is left after one second.
  glm::vec2 GetNextPosition(const ScrollRect& view, float smoothing) const;
  // Returns the squared distance from a normalised position to the target.
  float GetSquaredDistance(const glm::vec2& position) const;
  // Returns the squared distance at which the target counts as reached. Never returns less than
  // minTolerance.
  float GetSquaredTolerance(float minTolerance) const;

 private:
  glm::vec2 position_{0};
  float contentHeight_;
};

}  // namespace Brumbold::Ui
