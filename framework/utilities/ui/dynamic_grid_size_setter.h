#pragma once

#include "engine/scene/component.h"
#include "engine/ui/layout/grid_layout_group.h"
#include "engine/ui/rect_transform.h"

namespace Brumbold {

// Sizes the cells of the grid on its object so that they fill another element from side to side,
// and the object itself so that all of them have room.
class DynamicGridSizeSetter final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<DynamicGridSizeSetter>& type);

  void Adjust();

  void OnEnabled() override { Adjust(); }
  void OnFrame() override;

 private:
  engine::Ref<engine::RectTransform> transformToMatch_;
  engine::Ref<engine::GridLayoutGroup> gridLayout_;
  // The height of a cell by its width.
  float gridHeightRatio_ = 1.21f;

  // For which it was adjusted last.
  glm::vec2 matchedSize_{0};
  std::size_t childCount_ = 0;
};

}  // namespace Brumbold
