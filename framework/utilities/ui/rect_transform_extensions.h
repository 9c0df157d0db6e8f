#pragma once

#include "engine/scene/component.h"
#include "engine/ui/rect_transform.h"
#include "engine/world/camera.h"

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
