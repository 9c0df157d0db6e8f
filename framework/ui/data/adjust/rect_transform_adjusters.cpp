/*
 * Reads and writes the RectTransform properties that the adjusters change. UiAdjustGeneric
 * restores the original value before it calls ApplyAdjustDelta, so the deltas added here don't
 * pile up over repeated adjustments.
 */
#include "framework/ui/data/adjust/rect_transform_adjusters.h"

namespace Brumbold::Ui::UiAdjust {

ENGINE_REGISTER_TYPE(UiAdjustAnchoredPosition);
ENGINE_REGISTER_TYPE(UiAdjustLocalPosition);
ENGINE_REGISTER_TYPE(UiAdjustRectHeight);
ENGINE_REGISTER_TYPE(UiAdjustUiAnchor);

glm::vec3 UiAdjustAnchoredPosition::GetCurrentUiValue() const {
  // The property has only x and y. The z added here is dropped again in SetUiValue, so the z of a
  // delta has no effect.
  return glm::vec3(cachedRectTransform_->GetAnchoredPosition(), 0);
}

void UiAdjustAnchoredPosition::SetUiValue(const glm::vec3& value) {
  cachedRectTransform_->SetAnchoredPosition(glm::vec2(value));
}

void UiAdjustAnchoredPosition::ApplyAdjustDelta(const glm::vec3& delta) {
  SetUiValue(GetCurrentUiValue() + delta);
}

glm::vec3 UiAdjustLocalPosition::GetCurrentUiValue() const {
  return cachedRectTransform_->GetLocalPosition();
}

void UiAdjustLocalPosition::SetUiValue(const glm::vec3& value) {
  cachedRectTransform_->SetLocalPosition(value);
}

void UiAdjustLocalPosition::ApplyAdjustDelta(const glm::vec3& delta) {
  SetUiValue(GetCurrentUiValue() + delta);
}

float UiAdjustRectHeight::GetCurrentUiValue() const {
  return cachedRectTransform_->GetSizeDelta().y;
}

void UiAdjustRectHeight::SetUiValue(const float& value) {
  // Both axes are set together, so the current x is passed back unchanged.
  cachedRectTransform_->SetSizeDelta({cachedRectTransform_->GetSizeDelta().x, value});
}

void UiAdjustRectHeight::ApplyAdjustDelta(const float& delta) {
  SetUiValue(GetCurrentUiValue() + delta);
}

AnchorInfo UiAdjustUiAnchor::GetCurrentUiValue() const {
  const glm::vec2 min = cachedRectTransform_->GetOffsetMin();
  const glm::vec2 max = cachedRectTransform_->GetOffsetMax();
  // The order is left, right, top, bottom. For example, the offsets min (10, 20) and max (-10,
  // -40) become 10, -10, -40, 20.
  return {min.x, max.x, max.y, min.y};
}

void UiAdjustUiAnchor::SetUiValue(const AnchorInfo& value) {
  cachedRectTransform_->SetOffsetMin({value.left, value.bottom});
  cachedRectTransform_->SetOffsetMax({value.right, value.top});
}

// Equal deltas for left and right move the element without changing its width: 10 and -10 with
// deltas of 44 become 54 and 34.
void UiAdjustUiAnchor::ApplyAdjustDelta(const AnchorInfo& delta) {
  const AnchorInfo current = GetCurrentUiValue();
  SetUiValue({current.left + delta.left, current.right + delta.right, current.top + delta.top,
              current.bottom + delta.bottom});
}

}  // namespace Brumbold::Ui::UiAdjust
