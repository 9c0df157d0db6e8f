#pragma once

#include <vector>

#include "engine/scene/component.h"
#include "engine/ui/pointer/pointer_event.h"

namespace engine {

class Canvas;

// Finds what is below a pointer. The event system only asks enabled raycasters.
class BaseRaycaster : public Component {
 public:
  ENGINE_BASES(BaseRaycaster, Component);

  // Adds the objects at the pointer's position to `results`, in any order.
  virtual void Raycast(const PointerEventData& data, std::vector<RaycastResult>& results) = 0;
  // The camera through which the player sees the canvas. Empty for an overlay canvas, which is
  // drawn directly on the screen.
  virtual Ref<Camera> GetEventCamera() const = 0;

  // An override must call the base class's method.
  void OnEnabled() override;
  void OnDisabled() override;
};

// Finds the graphics of a canvas that are below the pointer. Must be on the same object as the
// canvas. Nested canvases need their own raycasters.
class CanvasRaycaster : public BaseRaycaster {
 public:
  ENGINE_BASES(CanvasRaycaster, BaseRaycaster);

  // Adds the graphics from front to back.
  void Raycast(const PointerEventData& data, std::vector<RaycastResult>& results) override;
  Ref<Camera> GetEventCamera() const override;
};

}  // namespace engine
