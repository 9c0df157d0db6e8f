#include "framework/utilities/ui/dynamic_grid_size_setter.h"

#include <algorithm>
#include <cmath>

#include "engine/type/type_builder.h"

namespace Brumbold {

ENGINE_REGISTER_TYPE(DynamicGridSizeSetter);

void DynamicGridSizeSetter::Describe(engine::TypeBuilder<DynamicGridSizeSetter>& type) {
  type.Base<engine::Component>();
  type.Member("transformToMatch", &DynamicGridSizeSetter::transformToMatch_);
  type.Member("gridLayout", &DynamicGridSizeSetter::gridLayout_);
  type.Member("gridHeightRatio", &DynamicGridSizeSetter::gridHeightRatio_);
}

void DynamicGridSizeSetter::Adjust() {
  constexpr float largestHeight = 1e8f;

  engine::GridLayoutGroup& grid = *gridLayout_;
  const engine::Rectangle& match = transformToMatch_->GetRectangle();
  const float size = grid.startAxis == engine::LayoutAxis::Horizontal ? match.width : match.height;
  const float count = static_cast<float>(std::max(1, grid.constraintCount));
  // The vertical measures count on either axis.
  const float padding = static_cast<float>(grid.padding.top + grid.padding.bottom);
  const float cell = (size - grid.spacing.y * (count - 1) - padding) / count;
  grid.cellSize = {cell, gridHeightRatio_ * cell};

  const float rows = std::ceil(static_cast<float>(GetSceneObject()->GetChildCount()) / count);
  const float height = (grid.spacing.y + grid.cellSize.y) * rows + padding;
  if (const engine::Ref<engine::RectTransform> element =
          GetTransform().As<engine::RectTransform>()) {
    element->SetSizeDelta({match.width, std::min(std::max(height, match.height), largestHeight)});
  }
}

}  // namespace Brumbold
