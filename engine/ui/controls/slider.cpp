#include "engine/ui/controls/slider.h"

#include <algorithm>
#include <cmath>

#include "engine/maths/interpolation.h"
#include "engine/type/type_builder.h"

namespace engine {

ENGINE_REGISTER_TYPE(Slider);

void Slider::Describe(TypeBuilder<Slider>& type) {
  type.Base<Selectable>();
  ENGINE_MEMBERS(Slider, fill_, handle_, direction_, minimum_, maximum_, wholeNumbers_, value_);
}

void Slider::SetMinimum(float minimum) {
  minimum_ = minimum;
  // Clamp the value to the new range. Even if it stays the same, the handle has to move.
  SetValue(value_);
  Show();
}

void Slider::SetMaximum(float maximum) {
  maximum_ = maximum;
  // Clamp the value to the new range. Even if it stays the same, the handle has to move.
  SetValue(value_);
  Show();
}

void Slider::SetValue(float value) {
  // Don't use std::clamp here, because the minimum can be above the maximum while both are changed.
  value = std::max(minimum_, std::min(value, maximum_));
  if (wholeNumbers_) {
    value = std::round(value);
  }
  if (value_ != value) {
    value_ = value;
    Show();
    valueChanged_.Raise(value);
  }
}

void Slider::OnCreated() {
  Selectable::OnCreated();
  Show();
}

void Slider::OnPointerDown(PointerEventData& data) {
  Selectable::OnPointerDown(data);
  if (IsInteractable()) {
    grip_ = handle_ ? GetGrip(*handle_, data) : glm::vec2(0);
    // If the player has pressed beside the handle, GetGrip returns 0. Move the handle to the
    // pointer at once.
    if (grip_ == glm::vec2(0)) {
      MoveToPointer(data);
    }
  }
}

void Slider::OnInitializePotentialDrag(PointerEventData& data) {
  data.useDragThreshold = false;
}

void Slider::OnDrag(PointerEventData& data) {
  if (IsInteractable()) {
    MoveToPointer(data);
  }
}

void Slider::Show() const {
  const float fraction = InverseLerp(minimum_, maximum_, value_);
  PlaceAlong(direction_, fill_, 0, fraction);
  PlaceAlong(direction_, handle_, fraction, fraction);
}

void Slider::MoveToPointer(const PointerEventData& data) {
  const Ref<RectTransform>& moved = handle_ ? handle_ : fill_;
  if (!moved) {
    return;
  }
  if (const std::optional<float> fraction = GetPointerFraction(direction_, *moved, data, grip_)) {
    SetValue(Lerp(minimum_, maximum_, *fraction));
  }
}

}  // namespace engine
