#pragma once

#include "engine/type/enumeration.h"
#include "engine/ui/rect_transform.h"

namespace Brumbold::Ui {

// Which side of a reference rectangle determines the scale of a text or layout.
enum class ReferenceMode { Unscaled = 0, Width = 1, Height = 2 };
ENGINE_ENUMERATION(ReferenceMode, Unscaled, Width, Height);

// Returns the reference's width or height divided by targetSize, or 1 if the reference or the size
// is missing.
inline float GetReferenceScale(const engine::Ref<engine::RectTransform>& reference,
                               ReferenceMode mode, float targetSize) {
  if (!reference || mode == ReferenceMode::Unscaled || targetSize <= 0) {
    return 1;
  }
  const engine::Rectangle& rectangle = reference->GetRectangle();
  return (mode == ReferenceMode::Width ? rectangle.width : rectangle.height) / targetSize;
}

}  // namespace Brumbold::Ui
