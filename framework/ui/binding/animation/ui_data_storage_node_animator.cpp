#include "framework/ui/binding/animation/ui_data_storage_node_animator.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiDataStorageNodeAnimator::Describe(engine::TypeBuilder<UiDataStorageNodeAnimator>& type) {
  type.Base<UiDataStorageNode>();
  type.Member("triggerValue", &UiDataStorageNodeAnimator::triggerValue);
  type.Member("stringBoolValue", &UiDataStorageNodeAnimator::stringBoolValue);
  type.Member("stringFloatValue", &UiDataStorageNodeAnimator::stringFloatValue);
  type.Member("stringIntValue", &UiDataStorageNodeAnimator::stringIntValue);
  type.Member("animatorSpeedValue", &UiDataStorageNodeAnimator::animatorSpeedValue);
  type.Member("layerToCheckValue", &UiDataStorageNodeAnimator::layerToCheckValue);
}

ENGINE_REGISTER_TYPE(UiDataStorageNodeAnimator);

}  // namespace Brumbold::Ui
