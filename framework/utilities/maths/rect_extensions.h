#pragma once

#include <glm/vec2.hpp>

#include "engine/maths/geometry.h"

namespace Brumbold {

namespace RectExtensions {

// Returns a rectangle that covers the same area, but has a positive width and height.
engine::Rectangle NonInverted(const engine::Rectangle& rectangle);

// Returns the smallest rectangle that contains both rectangles.
engine::Rectangle Union(const engine::Rectangle& rectangle,
                        const engine::Rectangle& otherRectangle);

// Returns whether the rectangles overlap or touch. If not, `intersection` gets a negative width or
// height.
bool Intersect(const engine::Rectangle& rectangle, const engine::Rectangle& otherRectangle,
               engine::Rectangle& intersection);

engine::Rectangle AddPoint(const engine::Rectangle& rectangle, const glm::vec2& point);

engine::Rectangle Offset(const engine::Rectangle& rectangle, const glm::vec2& offset);

}  // namespace RectExtensions

namespace RectHelper {

// Interpolates each edge. Clamps alpha to 0..1.
engine::Rectangle Lerp(const engine::Rectangle& source, const engine::Rectangle& destination,
                       float alpha);

}  // namespace RectHelper

}  // namespace Brumbold
