#pragma once

#include "engine/ui/image.h"

namespace Brumbold::Ui {

// Keeps the borders of a sprite that is larger than its element in proportion to it.
class AutoAdjustImage final : public engine::Image {
 public:
  static void Describe(engine::TypeBuilder<AutoAdjustImage>& type);

  void SetAutoPixelsPerUnit(bool automatic);

  // Follows the size of the element while that is asked for.
  float GetPixelsPerUnitMultiplier() const override;

 private:
  bool autoPixelsPerUnit_ = false;
};

}  // namespace Brumbold::Ui
