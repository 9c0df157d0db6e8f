/*
 * Each function hands StartTween a way to read a property, a way to write it and the end value.
 * StartTween reads the start value when the tween first applies a value, not when these functions
 * are called. Where the tween changes just one part of a property, the setter reads the rest
 * afresh at each step.
 */
#include "engine/tweens/property_tweens.h"

namespace engine {

Tween MoveTo(const Ref<RectTransform>& element, const glm::vec2& anchoredPosition, float seconds) {
  return StartTween(element, &RectTransform::GetAnchoredPosition,
                    &RectTransform::SetAnchoredPosition, anchoredPosition, seconds);
}

Tween MoveToX(const Ref<RectTransform>& element, float anchoredX, float seconds) {
  return StartTween(
      element, [](const RectTransform& moved) { return moved.GetAnchoredPosition().x; },
      [](RectTransform& moved, float x) {
        // Takes the current y each time, so that other code can move the element vertically while
        // this tween runs.
        moved.SetAnchoredPosition({x, moved.GetAnchoredPosition().y});
      },
      anchoredX, seconds);
}

Tween MoveToLocalPosition(const Ref<Transform>& transform, const glm::vec3& localPosition,
                          float seconds) {
  return StartTween(transform, &Transform::GetLocalPosition, &Transform::SetLocalPosition,
                    localPosition, seconds);
}

Tween ScaleTo(const Ref<Transform>& transform, const glm::vec3& localScale, float seconds) {
  return StartTween(transform, &Transform::GetLocalScale, &Transform::SetLocalScale, localScale,
                    seconds);
}

Tween FadeTo(const Ref<Graphic>& graphic, float alpha, float seconds) {
  return StartTween(
      graphic, [](const Graphic& faded) { return faded.GetColour().alpha; },
      [](Graphic& faded, float newAlpha) {
        // Changes a copy of the current colour, so that changes to its other channels during the
        // fade are kept.
        Colour colour = faded.GetColour();
        colour.alpha = newAlpha;
        faded.SetColour(colour);
      },
      alpha, seconds);
}

Tween FadeTo(const Ref<CanvasGroup>& group, float alpha, float seconds) {
  return StartTween(group, &CanvasGroup::GetAlpha, &CanvasGroup::SetAlpha, alpha, seconds);
}

}  // namespace engine
