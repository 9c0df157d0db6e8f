#pragma once

#include <cmath>

#include "framework/ui/binding/texts/ui_data_storage_node_number_text.h"
#include "framework/ui/data/ui_data_storage_node_animate.h"

namespace Brumbold::Ui {

// A number that counts up or down while an animation plays. For example, this counts from the
// number on the screen to `balance`:
//
//   money->SetCountValues(money->GetRawCurrentValue(), balance);
//   money->animateCountDataStorage->SetAnimateState(State::Start);
//   money->animateCountDataStorage->SetAnimateState(State::Forward);
class UiDataStorageNodeNumberCountText final : public UiDataStorageNodeNumberText {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeNumberCountText>& type);

  // Sets the numbers between which to count, and the length of the animation. Doesn't start the
  // animation.
  void SetCountValues(double startValue, double targetValue);
  double GetStartValue() const { return startValue_; }
  double GetTargetValue() const { return targetValue_; }

  // Returns exactly `target` if alpha is 1. With start + alpha * (target - start), rounding could
  // change the last digit.
  static double Lerp(double start, double target, float alpha) {
    return std::lerp(start, target, double{alpha});
  }

  // The current value without rounding.
  double GetRawCurrentValue() const;
  // Like GetRawCurrentValue, but rounded down or up if the rounding option is Floor or Ceiling. The
  // other rounding options only affect GetNumber.
  double GetCurrentValue() const;
  double GetNumber() const override { return Round(GetCurrentValue()); }

  void RemapReferences(const ReferenceMap& referenceMap) override;

  // Required.
  engine::Ref<UiDataStorageNodeAnimate> animateCountDataStorage;
  // The length of the animation in seconds. If perInterval is true, this is multiplied by the
  // difference between the start and the target value.
  float linearDuration = 1;
  bool perInterval = false;

 private:
  double startValue_ = 0;
  double targetValue_ = 0;
};

}  // namespace Brumbold::Ui
