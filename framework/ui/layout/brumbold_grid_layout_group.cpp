/*
 * Switches a grid's cell size and spacing together when the screen's orientation changes. The
 * values are applied before the base class is enabled, then again from OnFrame when the stored
 * orientation no longer matches the screen.
 */
#include "framework/ui/layout/brumbold_grid_layout_group.h"

#include "engine/type/type_builder.h"
#include "framework/ui/widgets/screen_shape.h"

namespace Brumbold::Ui {

void BrumboldGridLayoutGroup::Describe(engine::TypeBuilder<BrumboldGridLayoutGroup>& type) {
  type.Base<GridLayoutGroup>();
  ENGINE_MEMBERS(BrumboldGridLayoutGroup, mode_, portraitCellSize_, landscapeCellSize_,
                 portraitSpacing_, landscapeSpacing_);
}
ENGINE_REGISTER_TYPE(BrumboldGridLayoutGroup);

void BrumboldGridLayoutGroup::OnEnabled() {
  ApplyScreenOrientation();
  GridLayoutGroup::OnEnabled();
}

void BrumboldGridLayoutGroup::OnFrame() {
  if (IsScreenLandscape() != isLandscape_) {
    ApplyScreenOrientation();
  }
}

void BrumboldGridLayoutGroup::ApplyScreenOrientation() {
  isLandscape_ = IsScreenLandscape();
  // In Default mode the grid keeps its own cell size and spacing, and only the orientation is
  // stored.
  if (mode_ == Mode::Orientation) {
    SetCellSize(isLandscape_ ? landscapeCellSize_ : portraitCellSize_);
    SetSpacing(isLandscape_ ? landscapeSpacing_ : portraitSpacing_);
  }
}

}  // namespace Brumbold::Ui
