#include "framework/ui/binding/controls/ui_data_storage_node_input.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiDataStorageNodeInput::Describe(engine::TypeBuilder<UiDataStorageNodeInput>& type) {
  type.Base<UiDataStorageNode>();
  type.Member("stringValue", &UiDataStorageNodeInput::stringValue);
  type.Member("contentType", &UiDataStorageNodeInput::contentType);
  type.Member("characterLimitValue", &UiDataStorageNodeInput::characterLimitValue);
  type.Member("lineLimitValue", &UiDataStorageNodeInput::lineLimitValue);
  type.Member("hideInputValue", &UiDataStorageNodeInput::hideInputValue);
  type.Member("canEdit", &UiDataStorageNodeInput::canEdit);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeInput);

}  // namespace Brumbold::Ui
