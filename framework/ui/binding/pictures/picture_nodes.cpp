#include "framework/ui/binding/pictures/picture_nodes.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiDataStorageNodeImageSequence::Describe(
    engine::TypeBuilder<UiDataStorageNodeImageSequence>& type) {
  type.Base<UiDataStorageNode>();
  type.Member("spriteArray", &UiDataStorageNodeImageSequence::spriteArray);
  type.Member("colour", &UiDataStorageNodeImageSequence::colour);
  type.Member("disabled", &UiDataStorageNodeImageSequence::disabled);
  type.Member("speed", &UiDataStorageNodeImageSequence::speed);
  type.Member("index", &UiDataStorageNodeImageSequence::index);
}

void UiDataStorageNodeRawImage::Describe(engine::TypeBuilder<UiDataStorageNodeRawImage>& type) {
  type.Base<UiDataStorageNode>();
  type.Member("texture", &UiDataStorageNodeRawImage::texture);
}

void UiDataStorageNodeOutline::Describe(engine::TypeBuilder<UiDataStorageNodeOutline>& type) {
  type.Base<UiDataStorageNode>();
  type.Member("colour", &UiDataStorageNodeOutline::colour);
}

void UiDataStorageNodeMaterial::Describe(engine::TypeBuilder<UiDataStorageNodeMaterial>& type) {
  type.Base<UiDataStorageNode>();
  type.Member("colourShaderValue", &UiDataStorageNodeMaterial::colourShaderValue);
  type.Member("floatShaderValue", &UiDataStorageNodeMaterial::floatShaderValue);
}

void UiDataStorageNodeMesh::ShaderColour::Describe(engine::TypeBuilder<ShaderColour>& type) {
  type.Member("id", &ShaderColour::id);
  type.Member("colour", &ShaderColour::colour);
}

void UiDataStorageNodeMesh::Describe(engine::TypeBuilder<UiDataStorageNodeMesh>& type) {
  type.Base<UiDataStorageNode>();
  type.Member("shaderColourList", &UiDataStorageNodeMesh::shaderColourList);
}

ENGINE_REGISTER_TYPE(UiDataStorageNodeImageSequence);
ENGINE_REGISTER_TYPE(UiDataStorageNodeRawImage);
ENGINE_REGISTER_TYPE(UiDataStorageNodeOutline);
ENGINE_REGISTER_TYPE(UiDataStorageNodeMaterial);
ENGINE_REGISTER_TYPE(UiDataStorageNodeMesh);

}  // namespace Brumbold::Ui
