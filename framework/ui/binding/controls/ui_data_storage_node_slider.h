#pragma once

#include "framework/ui/data/ui_data_storage_node.h"

namespace Brumbold::Ui {

class UiDataStorageNodeSlider final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeSlider>& type);

  // Called whenever the slider moves, even if the game moved it by setting `value`.
  void OnSliderChanged(float newValue);
  engine::Event<float>& ValueChangedAction() { return valueChangedAction_; }

  // Can be set in data files, but has no effect.
  BooleanValue pressEnabled;
  // The slider only reads maximumValue and minimumValue when the panel opens, so later changes of
  // them have no effect.
  FloatValue maximumValue;
  FloatValue minimumValue;
  FloatValue value;

 private:
  engine::EventSource<float> valueChangedAction_;
};

}  // namespace Brumbold::Ui
