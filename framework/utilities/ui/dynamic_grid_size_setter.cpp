#include "framework/utilities/ui/dynamic_grid_size_setter.h"

#include <algorithm>
#include <cmath>

#include "engine/type/type_builder.h"

namespace Brumbold {

ENGINE_REGISTER_TYPE(DynamicGridSizeSetter);

void DynamicGridSizeSetter::Describe(engine::TypeBuilder<DynamicGridSizeSetter>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(DynamicGridSizeSetter, transformToMatch_, gridLayout_, gridHeightRatio_);
}

void DynamicGridSizeSetter::OnFrame() {
  if (transformToMatch_->GetRectangle().Size() != matchedSize_) {
    Adjust();
  }
}

void DynamicGridSizeSetter::Adjust() {
  constexpr float maxHeight = 1e8f;

  engine::GridLayoutGroup& grid = *gridLayout_;
  const engine::Rectangle match = transformToMatch_->GetRectangle();
  matchedSize_ = match.Size();
  const float availableWidth =
      grid.GetStartAxis() == engine::LayoutAxis::Horizontal ? match.width : match.height;
  const float columns = static_cast<float>(grid.GetConstraintCount());
  // Always uses the vertical spacing and padding, so the grid should have the same values
  // horizontally.
  const float spacing = grid.GetSpacing().y;
  const float padding = grid.GetPadding().GetSum(engine::LayoutAxis::Vertical);
  const float cellWidth = (availableWidth - spacing * (columns - 1) - padding) / columns;
  const float cellHeight = gridHeightRatio_ * cellWidth;
  grid.SetCellSize({cellWidth, cellHeight});

  // The spacing counts once for each row, so there is also some below the last row.
  const float rows = std::ceil(static_cast<float>(GetSceneObject()->GetChildCount()) / columns);
  const float height = (spacing + cellHeight) * rows + padding;
  if (const engine::Ref<engine::RectTransform> element =
          GetTransform().As<engine::RectTransform>()) {
    element->SetSizeDelta({match.width, std::min(std::max(height, match.height), maxHeight)});
  }
}

}  // namespace Brumbold
