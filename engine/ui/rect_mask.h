#pragma once

#include "engine/maths/geometry.h"
#include "engine/ui/graphic.h"

namespace engine {

// Cuts off what lies below its object where it leaves the object's rectangle, for the eye and for
// touches. Cheaper than a Mask, and right for whatever scrolls.
class RectMask final : public Component, public RaycastFilter {
 public:
  ENGINE_BASES(RectMask, Component, RaycastFilter);

  // In the space of the root canvas, held to the masks further out. Empty when nothing is left.
  Rectangle GetClipRectangle() const;

  bool IsRaycastLocationValid(const glm::vec2& screenPoint,
                              const Ref<Camera>& eventCamera) const override;
  void OnEnabled() override;
  void OnDisabled() override;
};

// Shows what lies below its object only where the graphic on the object itself is.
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
