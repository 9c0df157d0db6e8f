#include "engine/ui/controls/scrollbar.h"

#include "engine/maths/interpolation.h"
#include "engine/type/type_builder.h"

namespace engine {

ENGINE_REGISTER_TYPE(Scrollbar);

void Scrollbar::Describe(TypeBuilder<Scrollbar>& type) {
  type.Base<Selectable>();
  ENGINE_MEMBERS(Scrollbar, handle_, direction_, value_, size_);
}

void Scrollbar::SetValue(float value) {
  value = Clamp01(value);
  if (value_ != value) {
    value_ = value;
    PlaceHandle();
    valueChanged_.Raise(value);
  }
}

void Scrollbar::Show(float value, float size) {
  value = Clamp01(value);
  size = Clamp01(size);
  if (value_ != value || size_ != size) {
    // Don't raise ValueChanged, because the scroll view has already moved to this position.
    value_ = value;
    size_ = size;
    PlaceHandle();
  }
}

void Scrollbar::OnCreated() {
  Selectable::OnCreated();
  PlaceHandle();
}

void Scrollbar::OnPointerDown(PointerEventData& data) {
  Selectable::OnPointerDown(data);
  if (IsInteractable() && handle_) {
    grip_ = GetGrip(*handle_, data);
    // If the player has pressed beside the handle, GetGrip returns 0. Move the handle to the
    // pointer at once.
    if (grip_ == glm::vec2(0)) {
      MoveToPointer(data);
    }
  }
}

void Scrollbar::OnInitializePotentialDrag(PointerEventData& data) {
  data.useDragThreshold = false;
}

void Scrollbar::OnDrag(PointerEventData& data) {
  if (IsInteractable() && handle_) {
    MoveToPointer(data);
  }
}

void Scrollbar::PlaceHandle() const {
  // At the value 1, the end of the handle is at the end of the bar.
  const float start = value_ * (1 - size_);
  PlaceAlong(direction_, handle_, start, start + size_);
}

void Scrollbar::MoveToPointer(const PointerEventData& data) {
  const std::optional<float> centre = GetPointerFraction(direction_, *handle_, data, grip_);
  // A handle of full length can't move.
  if (centre && size_ < 1) {
    const float start = *centre - size_ / 2;
    SetValue(start / (1 - size_));
  }
}

}  // namespace engine
