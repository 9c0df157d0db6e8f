#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

#include "engine/tweens/tween.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/graphic.h"
#include "engine/ui/rect_transform.h"

namespace engine {

// These functions start a tween that moves a property from its current value to the given value.
// The tween belongs to the component that has the property.

// MoveTo changes the anchored position of an element, MoveToX only its x coordinate.
Tween MoveTo(const Ref<RectTransform>& element, const glm::vec2& anchoredPosition, float seconds);
Tween MoveToX(const Ref<RectTransform>& element, float anchoredX, float seconds);
Tween MoveToLocalPosition(const Ref<Transform>& transform, const glm::vec3& localPosition,
                          float seconds);
Tween ScaleTo(const Ref<Transform>& transform, const glm::vec3& localScale, float seconds);
Tween FadeTo(const Ref<Graphic>& graphic, float alpha, float seconds);
Tween FadeTo(const Ref<CanvasGroup>& group, float alpha, float seconds);

}  // namespace engine
