#pragma once

#include "engine/type/type.h"
#include "engine/ui/rect_transform.h"

namespace Brumbold::Ui {

// The offsets of an element's edges from its anchors. Beware: `top` and `bottom` are swapped,
// because they are swapped in the data files. `top` is the offset of the lower edge.
struct RectTransformInset {
  static void Describe(engine::TypeBuilder<RectTransformInset>& type);

  RectTransformInset() = default;
  explicit RectTransformInset(const engine::RectTransform& element) {
    SetOffsetMinimum(element.GetOffsetMin());
    SetOffsetMaximum(element.GetOffsetMax());
  }

  glm::vec2 GetOffsetMinimum() const { return {left, top}; }
  void SetOffsetMinimum(const glm::vec2& offset) {
    left = offset.x;
    top = offset.y;
  }
  glm::vec2 GetOffsetMaximum() const { return {right, bottom}; }
  void SetOffsetMaximum(const glm::vec2& offset) {
    right = offset.x;
    bottom = offset.y;
  }

  bool operator==(const RectTransformInset&) const = default;

  float left = 0;
  float top = 0;
  float right = 0;
  float bottom = 0;
};

}  // namespace Brumbold::Ui
