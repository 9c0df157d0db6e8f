#pragma once

#include "framework/ui/scrolling/scroll_rect.h"

namespace Brumbold::Ui {

// Where a scroll view is to move, frame by frame.
class ScrollTarget {
 public:
  // The normalised position at which the point, given in the content's space, lies at the
  // viewport's lower left corner, as far as the content reaches.
  ScrollTarget(const ScrollRect& view, const engine::RectTransform& content,
               const glm::vec2& point);

  const glm::vec2& GetPosition() const { return position_; }
  // Where the view is after this frame. The smoothing is the part of the way left after a second.
  glm::vec2 GetNext(const ScrollRect& view, float smoothing) const;
  // Both are squares of distances between normalised positions. The tolerance is that of one unit
  // of the content's height, but at least the smallest one.
  float GetDistance(const glm::vec2& position) const;
  float GetTolerance(float smallest) const;

 private:
  glm::vec2 position_{0};
  float contentHeight_;
};

}  // namespace Brumbold::Ui
