#pragma once

#include "engine/ui/image.h"

namespace Brumbold::Ui {

// Keeps the borders of a sprite that is larger than its element in proportion to it.
class AutoAdjustImage final : public engine::Image {
 public:
  static void Describe(engine::TypeBuilder<AutoAdjustImage>& type);

  void SetAutoPixelsPerUnit(bool automatic);

  // The part of the texture that the sprite takes, and the same within its borders; minimum u and
  // v, maximum u and v.
  glm::vec4 GetUv() const;
  glm::vec4 GetInnerUv() const;

  // Follows the size of the element while that is asked for.
  float GetPixelsPerUnitMultiplier() const override;

 private:
  bool autoPixelsPerUnit_ = false;
};

}  // namespace Brumbold::Ui
