/*
 * Registers the members of the picture data nodes with the type system, each on top of those of
 * UiDataStorageNode, and builds a lookup of a mesh's colours by property name. Components such as
 * UiRawImagePopulator use these members as the source of what they show.
 */
#include "framework/ui/binding/pictures/picture_nodes.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiDataStorageNodeImageSequence::Describe(
    engine::TypeBuilder<UiDataStorageNodeImageSequence>& type) {
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeImageSequence, spriteArray, colour, disabled, speed, index);
}

void UiDataStorageNodeRawImage::Describe(engine::TypeBuilder<UiDataStorageNodeRawImage>& type) {
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeRawImage, texture);
}

void UiDataStorageNodeOutline::Describe(engine::TypeBuilder<UiDataStorageNodeOutline>& type) {
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeOutline, colour);
}

void UiDataStorageNodeMaterial::Describe(engine::TypeBuilder<UiDataStorageNodeMaterial>& type) {
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeMaterial, colourShaderValue, floatShaderValue);
}

// Describes one element of shaderColourList, which the node registers as a whole.
void UiDataStorageNodeMesh::ShaderColour::Describe(engine::TypeBuilder<ShaderColour>& type) {
  ENGINE_MEMBERS(ShaderColour, id, colour);
}

void UiDataStorageNodeMesh::Describe(engine::TypeBuilder<UiDataStorageNodeMesh>& type) {
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeMesh, shaderColourList);
}

std::map<std::string, UiDataStorageNode::ColourValue*> UiDataStorageNodeMesh::GetShaderColourMap() {
  std::map<std::string, ColourValue*> slots;
  for (ShaderColour& shaderColour : shaderColourList) {
    // Stores the address of the colour inside the list, so that a caller works with the node's own
    // value and not a copy. If two entries had the same id, the later one would replace the
    // earlier one in the map.
    slots[shaderColour.id] = &shaderColour.colour;
  }
  return slots;
}

ENGINE_REGISTER_TYPE(UiDataStorageNodeImageSequence);
ENGINE_REGISTER_TYPE(UiDataStorageNodeRawImage);
ENGINE_REGISTER_TYPE(UiDataStorageNodeOutline);
ENGINE_REGISTER_TYPE(UiDataStorageNodeMaterial);
ENGINE_REGISTER_TYPE(UiDataStorageNodeMesh);

}  // namespace Brumbold::Ui
