#pragma once

#include <vector>

#include "engine/scene/component.h"
#include "engine/ui/pointer/pointer_event.h"

namespace engine {

class Canvas;

// Finds what lies below a pointer. Those that are switched off find nothing for the event system.
class BaseRaycaster : public Component {
 public:
  ENGINE_BASES(BaseRaycaster, Component);

  // Appends what the pointer's position hits, in any order.
  virtual void Raycast(const PointerEventData& data, std::vector<RaycastResult>& results) = 0;
  // Empty when screen and world points are the same.
  virtual Ref<Camera> GetEventCamera() const = 0;

  // A derived class calls these from its own hooks of the same name.
  void OnEnabled() override;
  void OnDisabled() override;
};

// Finds the graphics of the canvas on the same object. A canvas further in needs one of its own.
class CanvasRaycaster : public BaseRaycaster {
 public:
  ENGINE_BASES(CanvasRaycaster, BaseRaycaster);

  // The topmost first.
  void Raycast(const PointerEventData& data, std::vector<RaycastResult>& results) override;
  Ref<Camera> GetEventCamera() const override;
};

}  // namespace engine
