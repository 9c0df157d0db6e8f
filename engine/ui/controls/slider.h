#pragma once

#include "engine/base/event.h"
#include "engine/ui/controls/selectable.h"
#include "engine/ui/controls/slide_direction.h"

namespace engine {

// A number that the player sets by dragging a handle. The slider places its handle and its fill by
// changing their anchors.
class Slider : public Selectable, public IInitializePotentialDragHandler, public IDragHandler {
 public:
  static void Describe(TypeBuilder<Slider>& type);

  float GetMinimum() const { return minimum_; }
  void SetMinimum(float minimum);
  float GetMaximum() const { return maximum_; }
  void SetMaximum(float maximum);
  float GetValue() const { return value_; }
  // Clamps `value` to the minimum and the maximum, and rounds it if the slider only allows whole
  // numbers.
  void SetValue(float value);

  // Raised for every change, both by the player and by code.
  Event<float>& ValueChanged() { return valueChanged_; }

  void OnCreated() override;
  void OnPointerDown(PointerEventData& data) override;
  void OnInitializePotentialDrag(PointerEventData& data) override;
  void OnDrag(PointerEventData& data) override;

 private:
  void Show() const;
  void MoveToPointer(const PointerEventData& data);

  Ref<RectTransform> fill_;
  Ref<RectTransform> handle_;
  SlideDirection direction_ = SlideDirection::LeftToRight;
  float minimum_ = 0;
  float maximum_ = 1;
  bool wholeNumbers_ = false;
  float value_ = 0;
  // Where the player holds the handle, relative to its centre.
  glm::vec2 grip_{0};
  EventSource<float> valueChanged_;
};

}  // namespace engine
