/*
 * Gives an image a greyscale look by replacing only the base class's default material.
 */
#pragma once

#include "engine/ui/image.h"

namespace Brumbold::Ui {

class GreyscaleImage final : public engine::Image {
 public:
  static void Describe(engine::TypeBuilder<GreyscaleImage>& type);

  engine::Ref<engine::Material> GetDefaultMaterial() const override;
};

}  // namespace Brumbold::Ui
