#pragma once

#include "engine/maths/geometry.h"
#include "engine/ui/graphic.h"

namespace engine {

// Clips everything below its scene object to the object's rectangle, both for drawing and for
// touches. Cheaper than a Mask, and the right choice for scrolling content.
class RectMask final : public Component, public RaycastFilter {
 public:
  ENGINE_BASES(RectMask, Component, RaycastFilter);

  // The rectangle in the space of the root canvas, clipped by the masks above. Empty if nothing is
  // left.
  Rectangle GetClipRectangle() const;

  bool IsRaycastLocationValid(const glm::vec2& screenPoint,
                              const Ref<Camera>& eventCamera) const override;
  void OnEnabled() override;
  void OnDisabled() override;
};

// Clips everything below its scene object to the shape of the graphic on that object.
class Mask final : public Component, public RaycastFilter {
 public:
  static void Describe(TypeBuilder<Mask>& type);

  bool ShowsMaskGraphic() const { return showMaskGraphic_; }

  bool IsRaycastLocationValid(const glm::vec2& screenPoint,
                              const Ref<Camera>& eventCamera) const override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  bool showMaskGraphic_ = true;
};

}  // namespace engine
