#pragma once

#include "engine/ui/image.h"

namespace Brumbold::Ui {

// An image that can shrink the borders of its sprite, so that they fit a small element.
class AutoAdjustImage final : public engine::Image {
 public:
  static void Describe(engine::TypeBuilder<AutoAdjustImage>& type);

  void SetAutoPixelsPerUnit(bool automatic);

  // The sprite's texture coordinates with and without its borders, as minimum u, minimum v, maximum
  // u and maximum v.
  glm::vec4 GetUv() const;
  glm::vec4 GetInnerUv() const;

  // Depends on the element's size if SetAutoPixelsPerUnit is on.
  float GetPixelsPerUnitMultiplier() const override;

 private:
  bool autoPixelsPerUnit_ = false;
};

}  // namespace Brumbold::Ui
