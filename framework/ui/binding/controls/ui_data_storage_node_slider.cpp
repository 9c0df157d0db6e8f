#include "framework/ui/binding/controls/ui_data_storage_node_slider.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiDataStorageNodeSlider::Describe(engine::TypeBuilder<UiDataStorageNodeSlider>& type) {
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeSlider, pressEnabled, maximumValue, minimumValue, value);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeSlider);

void UiDataStorageNodeSlider::OnSliderChanged(float newValue) {
  value.SetValue(newValue);
  valueChangedAction_.Raise(newValue);
}

}  // namespace Brumbold::Ui
