/*
 * Moves a bar or a filled image towards the progress of a data node. Setup takes the starting
 * point from what is already shown, so that smoothing continues from there. Refresh then asks the
 * node for its progress, inverts it if needed, lets GetNextProgress decide how far to go in this
 * frame, and writes the result to each display that is set.
 */
#include "framework/ui/binding/pictures/ui_progress_populator.h"

#include <algorithm>
#include <cmath>

#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiProgressPopulator::Describe(engine::TypeBuilder<UiProgressPopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeProgress>>();
  type.Member("progressData", &UiProgressPopulator::node_).Private();
  type.Member("progressBar", &UiProgressPopulator::progressBar_).Private();
  type.Member("filledImage", &UiProgressPopulator::filledImage_).Private();
  type.Member("filledBrumboldImage", &UiProgressPopulator::filledBrumboldImage_).Private();
  type.Member("inverted", &UiProgressPopulator::inverted_).Private();
  type.Member("smoothing", &UiProgressPopulator::smoothing_).Private();
  type.Member("smoothingDirection", &UiProgressPopulator::smoothingDirection_).Private();
}

ENGINE_REGISTER_TYPE(UiProgressPopulator);

bool UiProgressPopulator::Setup() {
  // If several displays are set, the first one in this order gives the starting point, although
  // Refresh updates them all.
  if (progressBar_) {
    currentProgress_ = progressBar_->progress;
  } else if (filledImage_) {
    currentProgress_ = filledImage_->GetFillAmount();
  } else if (filledBrumboldImage_) {
    currentProgress_ = filledBrumboldImage_->GetFillAmount();
  } else {
    return false;
  }
  // Refresh uses node_ without checking it, so Setup must report failure if it is missing.
  return static_cast<bool>(node_);
}

bool UiProgressPopulator::IsSmoothed(float change) const {
  // Only Both checks smoothing_. The other directions needn't, because GetNextProgress can also
  // handle a smoothing_ of 0.
  switch (smoothingDirection_) {
    case SmoothingDirection::Both:
      return smoothing_ > 0;
    case SmoothingDirection::Positive:
      return change >= 0;
    case SmoothingDirection::Negative:
      return change < 0;
  }
  // Reached only if the stored direction is none of the enumerators. Changes are then shown
  // immediately.
  return false;
}

float UiProgressPopulator::GetNextProgress(float target) const {
  if (!IsSmoothed(target - currentProgress_)) {
    return target;
  }
  // If this is 0, the power below is 1 even for a smoothing_ of 0, so a smoothed bar stands still.
  const float seconds = engine::GetService<engine::FrameTime>().deltaTime;
  // smoothing_ is the fraction of the change that is left after one second. If it is 0, the whole
  // change happens in this frame, unless the game is paused.
  const float remainingFraction = std::pow(std::max(smoothing_, 0.0f), seconds);
  // With a smoothing_ of 0.25 and a frame of 0.5 seconds, half of the change is left, so going
  // from 0.2 to 1 shows 0.6. Two frames of 0.25 seconds lead to the same value, so the speed
  // doesn't depend on the frame rate.
  return engine::Lerp(currentProgress_, target, 1 - remainingFraction);
}

void UiProgressPopulator::Refresh() {
  const float progress = node_->GetProgress();
  // Inverts before smoothing, so the smoothing direction refers to what is shown. If the node goes
  // from 0.2 to 0.7, an inverted bar goes from 0.8 to 0.3, which counts as a decrease.
  currentProgress_ = GetNextProgress(inverted_ ? 1 - progress : progress);
  if (progressBar_) {
    progressBar_->progress = currentProgress_;
  }
  if (filledImage_) {
    filledImage_->SetFillAmount(currentProgress_);
  }
  if (filledBrumboldImage_) {
    filledBrumboldImage_->SetFillAmount(currentProgress_);
  }
}

}  // namespace Brumbold::Ui
