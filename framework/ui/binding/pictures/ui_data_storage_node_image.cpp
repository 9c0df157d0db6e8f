#include "framework/ui/binding/pictures/ui_data_storage_node_image.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiDataStorageNodeImage::Describe(engine::TypeBuilder<UiDataStorageNodeImage>& type) {
  type.Base<UiDataStorageNode>();
  type.Member("sprite", &UiDataStorageNodeImage::sprite);
  type.Member("colour", &UiDataStorageNodeImage::colour);
  type.Member("disabled", &UiDataStorageNodeImage::disabled);
  type.Member("material", &UiDataStorageNodeImage::material);
  type.Member("fillAmount", &UiDataStorageNodeImage::fillAmount);
}

ENGINE_REGISTER_TYPE(UiDataStorageNodeImage);

}  // namespace Brumbold::Ui
