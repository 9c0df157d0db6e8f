#pragma once

#include "framework/ui/data/ui_data_storage_node.h"

namespace Brumbold::Ui {

class UiDataStorageNodeNumberCountText;
class UiDataStorageNodeNumberText;

// A progress from 0 to 1, for example for a progress bar.
class UiDataStorageNodeProgress : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeProgress>& type);

  virtual float GetProgress() const {
    return progressValue.IsAssigned() ? progressValue.GetValue() : defaultValue;
  }
  virtual void SetProgress(float progress) { progressValue.SetValue(progress); }

  float defaultValue = 0;
  FloatValue progressValue;
};

// The progress of a number that counts up or down, as a fraction of the range from minimumValue to
// maximumValue.
class UiDataStorageNodeNumberCountProgress final : public UiDataStorageNodeProgress {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeNumberCountProgress>& type);

  float GetProgress() const override;
  void RemapReferences(const ReferenceMap& referenceMap) override;

  // If empty, progressValue is used instead.
  engine::Ref<UiDataStorageNodeNumberCountText> numberCountText;
  float minimumValue = 0;
  float maximumValue = 0;
};

// Shows a progress as a number between lowValue and highValue. The number is updated whenever
// GetProgress is called.
class UiDataStorageNodeProgressNumber final : public UiDataStorageNodeProgress {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeProgressNumber>& type);

  void SetRange(float low, float high);
  float GetProgress() const override;
  void RemapReferences(const ReferenceMap& referenceMap) override;

  // Required.
  engine::Ref<UiDataStorageNodeNumberText> numberText;
  float lowValue = 0;
  float highValue = 0;
};

class UiDataStorageNodeCount final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeCount>& type);

  int GetCount() const { return countValue.IsAssigned() ? countValue.GetValue() : defaultValue; }
  void SetCount(int count) { countValue.SetValue(count); }

  int defaultValue = 0;
  IntegerValue countValue;
};

}  // namespace Brumbold::Ui
