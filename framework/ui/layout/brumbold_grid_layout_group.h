#pragma once

#include "engine/ui/layout/grid_layout_group.h"

namespace Brumbold::Ui {

// A grid that can have different cell sizes and spacings in portrait and landscape orientation.
class BrumboldGridLayoutGroup final : public engine::GridLayoutGroup {
 public:
  enum class Mode { Default = 0, Orientation = 1 };

  static void Describe(engine::TypeBuilder<BrumboldGridLayoutGroup>& type);

  void OnEnabled() override;
  void OnFrame() override;

 private:
  void ApplyScreenOrientation();

  Mode mode_ = Mode::Default;
  glm::vec2 portraitCellSize_{100};
  glm::vec2 landscapeCellSize_{100};
  glm::vec2 portraitSpacing_{0};
  glm::vec2 landscapeSpacing_{0};
  bool isLandscape_ = false;
};
ENGINE_ENUMERATION(BrumboldGridLayoutGroup::Mode, Default, Orientation);

}  // namespace Brumbold::Ui
