#pragma once

#include "framework/ui/data/ui_data_storage_node.h"

namespace Brumbold::Ui {

class UiDataStorageNodeSlider final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeSlider>& type);

  // Called on every change of the slider, even if an assignment to `value` caused it.
  void OnSliderChanged(float newValue);
  engine::Event<float>& ValueChangedAction() { return valueChangedAction_; }

  // Stored in panel files, but has no effect.
  BooleanValue pressEnabled;
  // The range is only read when the panel opens.
  FloatValue maximumValue;
  FloatValue minimumValue;
  FloatValue value;

 private:
  engine::EventSource<float> valueChangedAction_;
};

}  // namespace Brumbold::Ui
