#pragma once

#include "engine/type/enumeration.h"
#include "engine/ui/image.h"
#include "framework/ui/binding/bound_populator.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_progress.h"
#include "framework/ui/scrolling/progress_bar_scaler.h"
#include "framework/ui/widgets/brumbold_image.h"

namespace Brumbold::Ui {

// Shows a progress node on a bar or a filled image.
class UiProgressPopulator final : public BoundPopulator<UiDataStorageNodeProgress> {
 public:
  // Which changes are smoothed; the others show at once.
  enum class SmoothingDirection { Both = 0, Positive = 1, Negative = 2 };

  static void Describe(engine::TypeBuilder<UiProgressPopulator>& type);

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  bool IsSmoothed(float change) const;

  // One of them is enough.
  engine::Ref<ProgressBarScaler> progressBar_;
  engine::Ref<engine::Image> filledImage_;
  engine::Ref<BrumboldImage> filledBrumboldImage_;
  bool inverted_ = false;
  // The part of a change that is still to come after a second of the game's time.
  float smoothing_ = 0;
  SmoothingDirection smoothingDirection_ = SmoothingDirection::Both;
  float currentProgress_ = 0;
};
ENGINE_ENUMERATION(UiProgressPopulator::SmoothingDirection, Both, Positive, Negative);

}  // namespace Brumbold::Ui
