/*
 * Derives the border multiplier of an image from the ratio of sprite size to element size while
 * the automatic mode is on, and otherwise leaves it to the base class. Switching the mode marks
 * the vertices dirty, because the mesh depends on the multiplier.
 */
#include "framework/ui/widgets/auto_adjust_image.h"

#include <algorithm>

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void AutoAdjustImage::Describe(engine::TypeBuilder<AutoAdjustImage>& type) {
  type.Base<Image>();
  ENGINE_MEMBERS(AutoAdjustImage, autoPixelsPerUnit_);
}
ENGINE_REGISTER_TYPE(AutoAdjustImage);

void AutoAdjustImage::SetAutoPixelsPerUnit(bool automatic) {
  if (autoPixelsPerUnit_ != automatic) {
    autoPixelsPerUnit_ = automatic;
    SetVerticesDirty();
  }
}

glm::vec4 AutoAdjustImage::GetUv() const {
  return GetActiveSprite() ? GetActiveSprite()->GetOuterUv() : glm::vec4(0);
}

glm::vec4 AutoAdjustImage::GetInnerUv() const {
  return GetActiveSprite() ? GetActiveSprite()->GetInnerUv() : glm::vec4(0);
}

float AutoAdjustImage::GetPixelsPerUnitMultiplier() const {
  if (!autoPixelsPerUnit_) {
    return Image::GetPixelsPerUnitMultiplier();
  }
  const glm::vec2 size = GetPixelAdjustedRectangle().Size();
  if (!GetActiveSprite() || size.x <= 0 || size.y <= 0) {
    return 1;
  }
  // A sprite that is twice as large as the element needs a multiplier of 2, which halves its
  // borders.
  const glm::vec2 ratio = GetActiveSprite()->GetSize() / size;
  // A 200 × 100 sprite on a 100 × 80 element has ratios of 2 and 1.25, which gives 2. The 1 keeps
  // borders from growing on large elements.
  return std::max({ratio.x, ratio.y, 1.0f});
}

}  // namespace Brumbold::Ui
