#pragma once

#include "engine/base/event.h"
#include "engine/ui/controls/selectable.h"
#include "engine/ui/controls/slide_direction.h"

namespace engine {

// A bar with a handle, whose length and position show which part of the content is visible. The
// player can drag the handle.
class Scrollbar : public Selectable, public IInitializePotentialDragHandler, public IDragHandler {
 public:
  static void Describe(TypeBuilder<Scrollbar>& type);

  // The handle's position (GetValue) and length (GetSize), both from 0 to 1.
  float GetValue() const { return value_; }
  void SetValue(float value);
  float GetSize() const { return size_; }
  // Sets the position and the length without raising ValueChanged. Scroll views call this to show
  // how far they are scrolled.
  void Show(float value, float size);

  Event<float>& ValueChanged() { return valueChanged_; }

  void OnCreated() override;
  void OnPointerDown(PointerEventData& data) override;
  void OnInitializePotentialDrag(PointerEventData& data) override;
  void OnDrag(PointerEventData& data) override;

 private:
  void PlaceHandle() const;
  void MoveToPointer(const PointerEventData& data);

  Ref<RectTransform> handle_;
  SlideDirection direction_ = SlideDirection::LeftToRight;
  float value_ = 0;
  float size_ = 0.2f;
  // Where the player holds the handle, relative to its centre.
  glm::vec2 grip_{0};
  EventSource<float> valueChanged_;
};

}  // namespace engine
