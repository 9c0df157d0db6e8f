#pragma once

#include "framework/ui/data/ui_data_storage_node.h"

namespace Brumbold::Ui {

class UiDataStorageNodeSlider final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeSlider>& type);

  // Every change of the slider, also one that the slot has brought about.
  void OnSliderChanged(float newValue);
  engine::Event<float>& ValueChangedAction() { return valueChangedAction_; }

  // Stored with the panel; the slider does not follow it.
  BooleanValue pressEnabled;
  // The range counts as it is when the panel opens.
  FloatValue maximumValue;
  FloatValue minimumValue;
  FloatValue value;

 private:
  engine::EventSource<float> valueChangedAction_;
};

}  // namespace Brumbold::Ui
