/*
 * Combines, moves and blends rectangles by calculating new minimum and maximum corners, separately
 * for x and y. Apart from NonInverted, which sorts the corners, the functions use Min and Max as
 * they are, so pass inverted rectangles through it first.
 */
#include "framework/utilities/maths/rect_extensions.h"

#include <glm/common.hpp>

#include "engine/maths/interpolation.h"

using engine::Rectangle;

namespace Brumbold {

Rectangle RectExtensions::NonInverted(const Rectangle& rectangle) {
  return Rectangle::FromCorners(glm::min(rectangle.Min(), rectangle.Max()),
                                glm::max(rectangle.Min(), rectangle.Max()));
}

Rectangle RectExtensions::Union(const Rectangle& rectangle, const Rectangle& otherRectangle) {
  // The result also covers any gap between the two rectangles.
  return Rectangle::FromCorners(glm::min(rectangle.Min(), otherRectangle.Min()),
                                glm::max(rectangle.Max(), otherRectangle.Max()));
}

bool RectExtensions::Intersect(const Rectangle& rectangle, const Rectangle& otherRectangle,
                               Rectangle& intersection) {
  const glm::vec2 min = glm::max(rectangle.Min(), otherRectangle.Min());
  const glm::vec2 max = glm::min(rectangle.Max(), otherRectangle.Max());
  // The output is written even if there is no overlap. It is then inverted: x ranges 0..1 and 2..3
  // give a minimum of 2 and a maximum of 1.
  intersection = Rectangle::FromCorners(min, max);
  // Rectangles that only touch also count as intersecting, with a width or height of 0.
  return max.x >= min.x && max.y >= min.y;
}

Rectangle RectExtensions::AddPoint(const Rectangle& rectangle, const glm::vec2& point) {
  return Rectangle::FromCorners(glm::min(rectangle.Min(), point), glm::max(rectangle.Max(), point));
}

Rectangle RectExtensions::Offset(const Rectangle& rectangle, const glm::vec2& offset) {
  return Rectangle::FromCorners(rectangle.Min() + offset, rectangle.Max() + offset);
}

Rectangle RectHelper::Lerp(const Rectangle& source, const Rectangle& destination, float alpha) {
  return Rectangle::FromCorners(engine::Lerp(source.Min(), destination.Min(), alpha),
                                engine::Lerp(source.Max(), destination.Max(), alpha));
}

}  // namespace Brumbold
