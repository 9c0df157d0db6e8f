/*
 * Applies values from data nodes to textures, outline effects and materials. Setup returns false
 * if the node or the target is missing, and otherwise prepares what Refresh then applies. The raw
 * image, outline and mesh components keep the look found at Setup as the default for values that
 * the node doesn't set, whereas UIMaterialPopulator skips unset values and works on a material of
 * its own.
 */
#include "framework/ui/binding/pictures/picture_populators.h"

#include "engine/type/type_builder.h"
#include "framework/kernel/hierarchy_helper.h"
#include "framework/ui/binding/graphic_material.h"

namespace Brumbold::Ui {

void UiRawImagePopulator::Describe(engine::TypeBuilder<UiRawImagePopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeRawImage>>();
  ENGINE_MEMBERS(UiRawImagePopulator, rawImage_);
  type.Member("imageData", &UiRawImagePopulator::node_);
}

void UiOutlinePopulator::Describe(engine::TypeBuilder<UiOutlinePopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeOutline>>();
  ENGINE_MEMBERS(UiOutlinePopulator, outline_);
  type.Member("outlineData", &UiOutlinePopulator::node_);
}

void UIMaterialPopulator::Describe(engine::TypeBuilder<UIMaterialPopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeMaterial>>();
  ENGINE_MEMBERS(UIMaterialPopulator, graphics_);
  type.Member("graphicsData", &UIMaterialPopulator::node_);
}

void Ui3dMeshPopulator::Describe(engine::TypeBuilder<Ui3dMeshPopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeMesh>>();
  type.Member("meshData", &Ui3dMeshPopulator::node_);
  ENGINE_MEMBERS(Ui3dMeshPopulator, meshRenderer_);
}

ENGINE_REGISTER_TYPE(UiRawImagePopulator);
ENGINE_REGISTER_TYPE(UiOutlinePopulator);
ENGINE_REGISTER_TYPE(UIMaterialPopulator);
ENGINE_REGISTER_TYPE(Ui3dMeshPopulator);

bool UiRawImagePopulator::Setup() {
  if (!node_ || !rawImage_) {
    return false;
  }
  texture_ = TextureValue(node_, node_->texture, rawImage_->GetTexture());
  return true;
}

void UiRawImagePopulator::Refresh() {
  if (rawImage_) {
    rawImage_->SetTexture(texture_.GetValue());
  }
}

bool UiOutlinePopulator::Setup() {
  if (!node_ || !outline_) {
    return false;
  }
  colorValue_ = ColourValue(node_, node_->colour, outline_->GetEffectColour());
  return true;
}

void UiOutlinePopulator::Refresh() {
  if (outline_) {
    outline_->SetEffectColour(colorValue_.GetValue());
  }
}

bool UIMaterialPopulator::Setup() {
  if (!node_ || !graphics_) {
    return false;
  }
  // This component owns the copy and destroys it in Shutdown. Changing the copy leaves the
  // graphic's previous material as it was.
  material_ = ReplaceMaterialWithCopy(*graphics_);
  return true;
}

void UIMaterialPopulator::Refresh() {
  if (!material_) {
    return;
  }
  for (const UiDataStorageNodeMaterial::ColourShaderValue& colour : node_->colourShaderValue) {
    // There is no default to return to, so a value that becomes unassigned leaves the property at
    // the last colour that was set.
    if (colour.IsAssigned()) {
      material_->SetColour(colour.GetShaderName(), colour.GetValue());
    }
  }
  for (const UiDataStorageNodeMaterial::FloatShaderValue& value : node_->floatShaderValue) {
    if (value.IsAssigned()) {
      material_->SetFloat(value.GetShaderName(), value.GetValue());
    }
  }
}

void UIMaterialPopulator::Shutdown() {
  Hierarchy::HierarchyHelper::Destroy(material_);
  BoundPopulator::Shutdown();
}

bool Ui3dMeshPopulator::Setup() {
  if (!node_ || !meshRenderer_ || !meshRenderer_->GetOwnMaterial()) {
    return false;
  }
  // The set of properties is fixed here. Entries added to shaderColourList later aren't seen by
  // Refresh, which goes through shaderColours_.
  for (const auto& [id, colour] : node_->GetShaderColourMap()) {
    // Read before Refresh changes the material, so that this is the colour to show for an entry
    // without a value.
    const engine::Colour authored = meshRenderer_->GetOwnMaterial()->GetColour(id);
    shaderColours_.push_back({id, ColourValue(node_, *colour, authored)});
  }
  return true;
}

void Ui3dMeshPopulator::Refresh() {
  // The renderer or its material may have gone since Setup, so both are tested again.
  if (meshRenderer_ && meshRenderer_->GetOwnMaterial()) {
    for (const ShaderColour& shaderColour : shaderColours_) {
      meshRenderer_->GetOwnMaterial()->SetColour(shaderColour.id, shaderColour.colour.GetValue());
    }
  }
}

}  // namespace Brumbold::Ui
