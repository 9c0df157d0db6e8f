/*
 * Shows a number that counts from a start to a target value. SetCountValues stores both ends and
 * sets the animation's duration, and the getters derive the number from the animation's progress
 * whenever they are called. The animation node must be set before any of this is used.
 */
#include "framework/ui/binding/texts/ui_data_storage_node_number_count_text.h"

#include <cmath>

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiDataStorageNodeNumberCountText::Describe(
    engine::TypeBuilder<UiDataStorageNodeNumberCountText>& type) {
  type.Base<UiDataStorageNodeNumberText>();
  ENGINE_MEMBERS(UiDataStorageNodeNumberCountText, animateCountDataStorage, linearDuration,
                 perInterval);
}

ENGINE_REGISTER_TYPE(UiDataStorageNodeNumberCountText);

void UiDataStorageNodeNumberCountText::SetCountValues(double startValue, double targetValue) {
  startValue_ = startValue;
  targetValue_ = targetValue;
  float duration = linearDuration;
  if (perInterval) {
    // With perInterval, linearDuration is the time per unit: 0.5 from 10 to 30 gives 0.5 * 20 =
    // 10. The absolute value keeps the duration positive when counting down.
    duration *= static_cast<float>(std::abs(targetValue - startValue));
  }
  animateCountDataStorage->SetAnimationTimeValues(duration);
}

double UiDataStorageNodeNumberCountText::GetRawCurrentValue() const {
  return Lerp(startValue_, targetValue_, animateCountDataStorage->GetNormalizedPlaybackTime());
}

double UiDataStorageNodeNumberCountText::GetCurrentValue() const {
  const double value = GetRawCurrentValue();
  switch (valueRoundingOption) {
    case ValueRoundingOption::Floor:
      return std::floor(value);
    case ValueRoundingOption::Ceiling:
      return std::ceil(value);
    default:
      // GetNumber applies the other options.
      return value;
  }
}

void UiDataStorageNodeNumberCountText::RemapReferences(const ReferenceMap& referenceMap) {
  UiDataStorageNodeNumberText::RemapReferences(referenceMap);
  // The base class doesn't know this reference. Without this line, a remapped node would still
  // follow the old animation.
  referenceMap.TryRemap(animateCountDataStorage);
}

}  // namespace Brumbold::Ui
