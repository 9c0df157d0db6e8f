#include "framework/ui/binding/pictures/ui_data_storage_node_progress.h"

#include <algorithm>
#include <cmath>

#include "engine/type/type_builder.h"
#include "framework/ui/binding/texts/ui_data_storage_node_number_count_text.h"

namespace Brumbold::Ui {

void UiDataStorageNodeProgress::Describe(engine::TypeBuilder<UiDataStorageNodeProgress>& type) {
  type.Base<UiDataStorageNode>();
  type.Member("defaultValue", &UiDataStorageNodeProgress::defaultValue);
  type.Member("progressValue", &UiDataStorageNodeProgress::progressValue);
}

void UiDataStorageNodeNumberCountProgress::Describe(
    engine::TypeBuilder<UiDataStorageNodeNumberCountProgress>& type) {
  type.Base<UiDataStorageNodeProgress>();
  type.Member("numberCountText", &UiDataStorageNodeNumberCountProgress::numberCountText);
  type.Member("minimumValue", &UiDataStorageNodeNumberCountProgress::minimumValue);
  type.Member("maximumValue", &UiDataStorageNodeNumberCountProgress::maximumValue);
}

void UiDataStorageNodeProgressNumber::Describe(
    engine::TypeBuilder<UiDataStorageNodeProgressNumber>& type) {
  type.Base<UiDataStorageNodeProgress>();
  type.Member("numberText", &UiDataStorageNodeProgressNumber::numberText);
  type.Member("lowValue", &UiDataStorageNodeProgressNumber::lowValue);
  type.Member("highValue", &UiDataStorageNodeProgressNumber::highValue);
}

void UiDataStorageNodeCount::Describe(engine::TypeBuilder<UiDataStorageNodeCount>& type) {
  type.Base<UiDataStorageNode>();
  type.Member("defaultValue", &UiDataStorageNodeCount::defaultValue);
  type.Member("countValue", &UiDataStorageNodeCount::countValue);
}

ENGINE_REGISTER_TYPE(UiDataStorageNodeProgress);
ENGINE_REGISTER_TYPE(UiDataStorageNodeNumberCountProgress);
ENGINE_REGISTER_TYPE(UiDataStorageNodeProgressNumber);
ENGINE_REGISTER_TYPE(UiDataStorageNodeCount);

float UiDataStorageNodeNumberCountProgress::GetProgress() const {
  if (!numberCountText) {
    return UiDataStorageNodeProgress::GetProgress();
  }
  if (minimumValue == maximumValue) {
    return 0;
  }
  const double range = double{maximumValue} - minimumValue;
  return static_cast<float>(
      std::clamp((numberCountText->GetRawCurrentValue() - minimumValue) / range, 0.0, 1.0));
}

void UiDataStorageNodeNumberCountProgress::RemapReferences(const ReferenceMap& referenceMap) {
  UiDataStorageNodeProgress::RemapReferences(referenceMap);
  referenceMap.TryRemap(numberCountText);
}

void UiDataStorageNodeProgressNumber::SetRange(float low, float high) {
  lowValue = low;
  highValue = high;
}

float UiDataStorageNodeProgressNumber::GetProgress() const {
  const float progress = UiDataStorageNodeProgress::GetProgress();
  numberText->SetNumber(std::lerp(lowValue, highValue, std::clamp(progress, 0.0f, 1.0f)));
  return progress;
}

void UiDataStorageNodeProgressNumber::RemapReferences(const ReferenceMap& referenceMap) {
  UiDataStorageNodeProgress::RemapReferences(referenceMap);
  referenceMap.TryRemap(numberText);
}

}  // namespace Brumbold::Ui
