/*
 * Registers the settings of a text field node with the type system; the pending keyboard request
 * and the two events aren't registered.
 */
#include "framework/ui/binding/controls/ui_data_storage_node_input.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiDataStorageNodeInput::Describe(engine::TypeBuilder<UiDataStorageNodeInput>& type) {
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeInput, stringValue, contentType, characterLimitValue,
                 lineLimitValue, hideInputValue, canEdit);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeInput);

}  // namespace Brumbold::Ui
