#pragma once

#include <cmath>

#include "framework/ui/binding/texts/ui_data_storage_node_number_text.h"
#include "framework/ui/data/ui_data_storage_node_animate.h"

namespace Brumbold::Ui {

// A number that counts while an animation plays. To count on from what is shown:
//
//   money->SetCountValues(money->GetRawCurrentValue(), balance);
//   money->animateCountDataStorage->SetAnimateState(State::Start);
//   money->animateCountDataStorage->SetAnimateState(State::Forward);
class UiDataStorageNodeNumberCountText final : public UiDataStorageNodeNumberText {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeNumberCountText>& type);

  // Sets the length of the animation too, but does not start it.
  void SetCountValues(double startValue, double targetValue);
  double GetStartValue() const { return startValue_; }
  double GetTargetValue() const { return targetValue_; }

  // Gives the target itself at 1, which a sum of the difference may miss by a digit.
  static double Lerp(double start, double target, float alpha) {
    return std::lerp(start, target, double{alpha});
  }

  // Before the rounding.
  double GetRawCurrentValue() const;
  // Floored or ceiled; the other roundings leave it as it is.
  double GetCurrentValue() const;
  double GetNumber() const override { return Round(GetCurrentValue()); }

  void RemapReferences(const ReferenceMap& referenceMap) override;

  // Required.
  engine::Ref<UiDataStorageNodeAnimate> animateCountDataStorage;
  // Seconds, for the whole count or for each 1 of the difference.
  float linearDuration = 1;
  bool perInterval = false;

 private:
  double startValue_ = 0;
  double targetValue_ = 0;
};

}  // namespace Brumbold::Ui
