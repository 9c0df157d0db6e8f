/*
 * Works out progress values for bars and registers the progress and count nodes. The base progress
 * node returns its assigned value or its default. One derived node replaces that with the position
 * of a counting number in a range, and the other passes it on while also writing it out as a
 * number. Both hold a reference to a text node, which RemapReferences updates after the base class
 * has handled its own.
 */
#include "framework/ui/binding/pictures/ui_data_storage_node_progress.h"

#include <algorithm>
#include <cmath>

#include "engine/type/type_builder.h"
#include "framework/ui/binding/texts/ui_data_storage_node_number_count_text.h"

namespace Brumbold::Ui {

void UiDataStorageNodeProgress::Describe(engine::TypeBuilder<UiDataStorageNodeProgress>& type) {
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeProgress, defaultValue, progressValue);
}

void UiDataStorageNodeNumberCountProgress::Describe(
    engine::TypeBuilder<UiDataStorageNodeNumberCountProgress>& type) {
  type.Base<UiDataStorageNodeProgress>();
  ENGINE_MEMBERS(UiDataStorageNodeNumberCountProgress, numberCountText, minimumValue, maximumValue);
}

void UiDataStorageNodeProgressNumber::Describe(
    engine::TypeBuilder<UiDataStorageNodeProgressNumber>& type) {
  type.Base<UiDataStorageNodeProgress>();
  ENGINE_MEMBERS(UiDataStorageNodeProgressNumber, numberText, lowValue, highValue);
}

void UiDataStorageNodeCount::Describe(engine::TypeBuilder<UiDataStorageNodeCount>& type) {
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeCount, defaultValue, countValue);
}

ENGINE_REGISTER_TYPE(UiDataStorageNodeProgress);
ENGINE_REGISTER_TYPE(UiDataStorageNodeNumberCountProgress);
ENGINE_REGISTER_TYPE(UiDataStorageNodeProgressNumber);
ENGINE_REGISTER_TYPE(UiDataStorageNodeCount);

float UiDataStorageNodeNumberCountProgress::GetProgress() const {
  if (!numberCountText) {
    return UiDataStorageNodeProgress::GetProgress();
  }
  // The range is the divisor below, so an empty one must be caught here. It counts as no progress,
  // whatever the number is.
  if (minimumValue == maximumValue) {
    return 0;
  }
  const double range = double{maximumValue} - minimumValue;
  // In a range from 10 to 30, the number 15 gives 5 / 20 = 0.25. Counting down works too: from 30
  // to 10, the number 25 gives -5 / -20 = 0.25. Numbers outside the range end up as 0 or 1 through
  // the clamp below.
  const double progress = (numberCountText->GetRawCurrentValue() - minimumValue) / range;
  return static_cast<float>(std::clamp(progress, 0.0, 1.0));
}

void UiDataStorageNodeNumberCountProgress::RemapReferences(const ReferenceMap& referenceMap) {
  UiDataStorageNodeProgress::RemapReferences(referenceMap);
  referenceMap.TryRemap(numberCountText);
}

// Only stores the range. The text keeps its old number until the next call of GetProgress.
void UiDataStorageNodeProgressNumber::SetRange(float low, float high) {
  lowValue = low;
  highValue = high;
}

// The clamp applies to the text only. With a range from 0 to 200, a progress of 1.5 shows 200, but
// the caller still gets 1.5.
float UiDataStorageNodeProgressNumber::GetProgress() const {
  const float progress = UiDataStorageNodeProgress::GetProgress();
  // Update the number here, because a progress bar calls this function in every frame.
  numberText->SetNumber(std::lerp(lowValue, highValue, std::clamp(progress, 0.0f, 1.0f)));
  return progress;
}

void UiDataStorageNodeProgressNumber::RemapReferences(const ReferenceMap& referenceMap) {
  UiDataStorageNodeProgress::RemapReferences(referenceMap);
  referenceMap.TryRemap(numberText);
}

}  // namespace Brumbold::Ui
