#pragma once

#include <array>

#include "engine/scene/component.h"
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

// What a camera sees of an element, its edges, and the scrolling to it.
namespace Brumbold::ExtensionMethods {

using RectTransformReference = engine::Ref<engine::RectTransform>;

// How many of the element's corners the camera has on the screen.
int CountCornersVisibleFrom(const RectTransformReference& element,
                            const engine::Ref<engine::Camera>& camera);
bool IsFullyVisibleFrom(const RectTransformReference& element,
                        const engine::Ref<engine::Camera>& camera);
// Goes by the corners: an element that reaches over the whole screen and beyond is not visible.
bool IsVisibleFrom(const RectTransformReference& element,
                   const engine::Ref<engine::Camera>& camera);

// The distance of one edge from its anchor, inwards.
void SetLeft(const RectTransformReference& element, float left);
void SetRight(const RectTransformReference& element, float right);
void SetTop(const RectTransformReference& element, float top);
void SetBottom(const RectTransformReference& element, float bottom);

// Scrolls the content of a scroll view up or down until the target is at the top. Content that is
// within the range already stays where it is.
void SnapTo(const engine::Ref<engine::Component>& scrollView, const RectTransformReference& content,
            const RectTransformReference& target, float seekRange);
void SnapToTop(const engine::Ref<engine::Component>& scrollView,
               const RectTransformReference& content);

}  // namespace Brumbold::ExtensionMethods
