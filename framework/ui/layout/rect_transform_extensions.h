#pragma once

#include <array>

#include "engine/scene/component.h"
#include "engine/type/enumeration.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect_transform.h"

// Positions and sizes of elements on the screen, in pixels from its lower left corner. Each
// function takes an element and its canvas. The canvas only matters if it is in world space, where
// its camera converts the positions. In all other canvases, world coordinates are treated as
// pixels.
namespace Brumbold::Ui::RectTransformExtensions {

using Element = engine::Ref<engine::RectTransform>;
using ElementCanvas = engine::Ref<engine::Canvas>;

// Which point of an element is placed at a position.
enum class Alignment { BottomLeft = 0, TopLeft = 1, TopRight = 2, BottomRight = 3, Centre = 4 };
ENGINE_ENUMERATION(Alignment, BottomLeft, TopLeft, TopRight, BottomRight, Centre);

engine::Ref<engine::Camera> GetWorldCamera(const ElementCanvas& canvas);

// For a rotated element, returns the smallest rectangle around it.
engine::Rectangle GetScreenRectangle(const Element& element, const ElementCanvas& canvas);
// Lower left, upper left, upper right, lower right.
std::array<glm::vec2, 4> GetScreenCorners(const Element& element, const ElementCanvas& canvas);
glm::vec2 GetScreenPosition(const Element& element, const ElementCanvas& canvas);
glm::vec2 GetScreenPosition(const Element& element, const ElementCanvas& canvas,
                            const glm::vec2& pivot);

// SetScreenRectangle and SetScreenPosition anchor the element to the centre of its parent.
void SetScreenRectangle(const Element& element, const ElementCanvas& canvas,
                        const engine::Rectangle& rectangle);
// Moves the element's pivot to the position.
void SetScreenPosition(const Element& element, const ElementCanvas& canvas,
                       const glm::vec2& position);
void SetScreenPosition(const Element& element, const ElementCanvas& canvas,
                       const glm::vec2& position, const glm::vec2& pivot);
void SetScreenPosition(const Element& element, const ElementCanvas& canvas,
                       const glm::vec2& position, Alignment alignment);

}  // namespace Brumbold::Ui::RectTransformExtensions

// Helpers for an element's visibility, its edges, and scrolling to it.
namespace Brumbold::ExtensionMethods {

using RectTransformReference = engine::Ref<engine::RectTransform>;

// Returns how many of the element's corners are on the screen, as seen by the camera. With a
// perspective camera, corners behind the camera may count, too.
int CountCornersVisibleFrom(const RectTransformReference& element,
                            const engine::Ref<engine::Camera>& camera);
bool IsFullyVisibleFrom(const RectTransformReference& element,
                        const engine::Ref<engine::Camera>& camera);
// Only checks the corners. An element whose corners are all outside of the screen counts as
// invisible, even if it covers the screen.
bool IsVisibleFrom(const RectTransformReference& element,
                   const engine::Ref<engine::Camera>& camera);

// Set the distance of one edge from its anchor. Positive values move the edge inwards.
void SetLeft(const RectTransformReference& element, float left);
void SetRight(const RectTransformReference& element, float right);
void SetTop(const RectTransformReference& element, float top);
void SetBottom(const RectTransformReference& element, float bottom);

// Scrolls the content of a scroll view vertically until the target is near the top. Does nothing if
// the content is already within seekRange of that position.
void SnapTo(const engine::Ref<engine::Component>& scrollView, const RectTransformReference& content,
            const RectTransformReference& target, float seekRange);
void SnapToTop(const engine::Ref<engine::Component>& scrollView,
               const RectTransformReference& content);

}  // namespace Brumbold::ExtensionMethods
