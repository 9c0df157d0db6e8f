#pragma once

#include "engine/ui/image.h"

namespace Brumbold::Ui {

// An image with a colour gradient. Each image has its own copy of the gradient material, because
// the colours are stored in the material.
class GradientImage final : public engine::Image {
 public:
  static void Describe(engine::TypeBuilder<GradientImage>& type);

  void SetTints(const engine::Colour& primary, const engine::Colour& secondary);

  engine::Ref<engine::Material> GetDefaultMaterial() const override;

  void OnDestroyed() override;

 protected:
  void UpdateGeometry() override;
  void UpdateMaterial() override;

 private:
  engine::Colour primaryTint_ = engine::white;
  engine::Colour secondaryTint_ = engine::white;
  // Made on first use.
  mutable engine::Ref<engine::Material> clonedMaterial_;
};

}  // namespace Brumbold::Ui
