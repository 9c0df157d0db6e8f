#pragma once

#include "engine/scene/component.h"
#include "engine/ui/layout/grid_layout_group.h"
#include "engine/ui/rect_transform.h"

namespace Brumbold {

// Calculates the width of a grid layout's cells from the width of another element, or from its
// height if the grid's start axis is vertical. Then makes its own object high enough for all cells.
class DynamicGridSizeSetter final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<DynamicGridSizeSetter>& type);

  void Adjust();

  void OnEnabled() override { Adjust(); }
  void OnFrame() override;

 private:
  engine::Ref<engine::RectTransform> transformToMatch_;
  engine::Ref<engine::GridLayoutGroup> gridLayout_;
  // The height of a cell divided by its width.
  float gridHeightRatio_ = 1.21f;

  // The size of transformToMatch_ at the last Adjust().
  glm::vec2 matchedSize_{0};
};

}  // namespace Brumbold
