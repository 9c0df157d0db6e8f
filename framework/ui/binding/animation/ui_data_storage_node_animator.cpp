/*
 * Registers the data node type for animators and lists its trigger, parameter, speed and layer
 * slots for the type builder, on top of UiDataStorageNode.
 */
#include "framework/ui/binding/animation/ui_data_storage_node_animator.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiDataStorageNodeAnimator::Describe(engine::TypeBuilder<UiDataStorageNodeAnimator>& type) {
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeAnimator, triggerValue, stringBoolValue, stringFloatValue,
                 stringIntValue, animatorSpeedValue, layerToCheckValue);
}

ENGINE_REGISTER_TYPE(UiDataStorageNodeAnimator);

}  // namespace Brumbold::Ui
