#include "framework/ui/binding/controls/ui_data_storage_node_slider.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiDataStorageNodeSlider::Describe(engine::TypeBuilder<UiDataStorageNodeSlider>& type) {
  type.Base<UiDataStorageNode>();
  type.Member("pressEnabled", &UiDataStorageNodeSlider::pressEnabled);
  type.Member("maximumValue", &UiDataStorageNodeSlider::maximumValue);
  type.Member("minimumValue", &UiDataStorageNodeSlider::minimumValue);
  type.Member("value", &UiDataStorageNodeSlider::value);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeSlider);

void UiDataStorageNodeSlider::OnSliderChanged(float newValue) {
  value.SetValue(newValue);
  valueChangedAction_.Raise(newValue);
}

}  // namespace Brumbold::Ui
