#pragma once

#include "engine/type/enumeration.h"
#include "engine/ui/image.h"
#include "framework/ui/binding/bound_populator.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_progress.h"
#include "framework/ui/scrolling/progress_bar_scaler.h"
#include "framework/ui/widgets/brumbold_image.h"

namespace Brumbold::Ui {

// Shows the progress from a data node as a bar or as a partly filled image.
class UiProgressPopulator final : public BoundPopulator<UiDataStorageNodeProgress> {
 public:
  // Which changes are smoothed: all, only increases (Positive) or only decreases (Negative). All
  // other changes are shown immediately.
  enum class SmoothingDirection { Both = 0, Positive = 1, Negative = 2 };

  static void Describe(engine::TypeBuilder<UiProgressPopulator>& type);

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  // Returns the progress to show in this frame, between currentProgress_ and `target`.
  float GetNextProgress(float target) const;
  bool IsSmoothed(float change) const;

  // At least one of these three is required.
  engine::Ref<ProgressBarScaler> progressBar_;
  engine::Ref<engine::Image> filledImage_;
  engine::Ref<BrumboldImage> filledBrumboldImage_;
  bool inverted_ = false;
  // The fraction of a change that the bar doesn't show yet after one second of game time. Higher
  // values make the bar react more slowly.
  float smoothing_ = 0;
  SmoothingDirection smoothingDirection_ = SmoothingDirection::Both;
  float currentProgress_ = 0;
};
ENGINE_ENUMERATION(UiProgressPopulator::SmoothingDirection, Both, Positive, Negative);

}  // namespace Brumbold::Ui
