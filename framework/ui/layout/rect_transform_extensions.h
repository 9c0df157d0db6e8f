#pragma once

#include <array>

#include "engine/type/enumeration.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect_transform.h"

// Where elements are on the screen, in pixels from its lower left corner. Each function takes an
// element and its canvas. Only a canvas in the world is seen through its camera; without one, world
// points are pixels.
namespace Brumbold::Ui::RectTransformExtensions {

using Element = engine::Ref<engine::RectTransform>;
using ElementCanvas = engine::Ref<engine::Canvas>;

// A point of an element.
enum class Alignment { BottomLeft = 0, TopLeft = 1, TopRight = 2, BottomRight = 3, Centre = 4 };
ENGINE_ENUMERATION(Alignment, BottomLeft, TopLeft, TopRight, BottomRight, Centre);

engine::Ref<engine::Camera> GetWorldCamera(const ElementCanvas& canvas);

// The bounds of a turned element.
engine::Rectangle GetScreenRectangle(const Element& element, const ElementCanvas& canvas);
// Lower left, upper left, upper right, lower right.
std::array<glm::vec2, 4> GetScreenCorners(const Element& element, const ElementCanvas& canvas);
glm::vec2 GetScreenPosition(const Element& element, const ElementCanvas& canvas);
glm::vec2 GetScreenPosition(const Element& element, const ElementCanvas& canvas,
                            const glm::vec2& pivot);

// Both tie the element to the middle of its parent. An element that its camera sees from the side
// stays where it is.
void SetScreenRectangle(const Element& element, const ElementCanvas& canvas,
                        const engine::Rectangle& rectangle);
// Puts the pivot on the point.
void SetScreenPosition(const Element& element, const ElementCanvas& canvas,
                       const glm::vec2& position);
void SetScreenPosition(const Element& element, const ElementCanvas& canvas,
                       const glm::vec2& position, const glm::vec2& pivot);
void SetScreenPosition(const Element& element, const ElementCanvas& canvas,
                       const glm::vec2& position, Alignment alignment);

}  // namespace Brumbold::Ui::RectTransformExtensions
