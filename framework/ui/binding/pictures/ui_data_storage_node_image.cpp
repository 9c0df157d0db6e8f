/*
 * Registers the image node with the type system and lists its five values as members, after naming
 * its base type.
 */
#include "framework/ui/binding/pictures/ui_data_storage_node_image.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiDataStorageNodeImage::Describe(engine::TypeBuilder<UiDataStorageNodeImage>& type) {
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeImage, sprite, colour, disabled, material, fillAmount);
}

ENGINE_REGISTER_TYPE(UiDataStorageNodeImage);

}  // namespace Brumbold::Ui
