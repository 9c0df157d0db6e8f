#pragma once

#include <glm/vec2.hpp>

#include "engine/maths/geometry.h"

namespace Brumbold {

namespace RectExtensions {

// The same rectangle with its edges in order, whatever the sign of its size.
engine::Rectangle NonInverted(const engine::Rectangle& rectangle);

// The smallest rectangle that holds both.
engine::Rectangle Union(const engine::Rectangle& rectangle,
                        const engine::Rectangle& otherRectangle);

// False when a gap lies between the two; the intersection then has a negative size. Rectangles that
// only touch intersect.
bool Intersect(const engine::Rectangle& rectangle, const engine::Rectangle& otherRectangle,
               engine::Rectangle& intersection);

engine::Rectangle AddPoint(const engine::Rectangle& rectangle, const glm::vec2& point);

engine::Rectangle Offset(const engine::Rectangle& rectangle, const glm::vec2& offset);

}  // namespace RectExtensions

namespace RectHelper {

// Edge by edge, with alpha held to 0..1.
engine::Rectangle Lerp(const engine::Rectangle& source, const engine::Rectangle& destination,
                       float alpha);

}  // namespace RectHelper

}  // namespace Brumbold
