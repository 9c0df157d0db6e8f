/*
 * Registers the slots of the position nodes with the type system and implements the map from IDs
 * to elements. UiRectTransformPopulator adds its element through SetInstance, and other code finds
 * it by ID or takes the first one. The map keeps the order of insertion, which decides what the
 * first one is.
 */
#include "framework/ui/binding/layout/screen_position_nodes.h"

#include "engine/type/type_builder.h"
#include "engine/ui/rect_transform.h"
#include "framework/ui/binding/layout/ui_data_storage_node_transform.h"

namespace Brumbold::Ui {

void UiDataStorageNodeScreenPosition::Describe(
    engine::TypeBuilder<UiDataStorageNodeScreenPosition>& type) {
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeScreenPosition, screenPosition);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeScreenPosition);

void UiDataStorageNodeScreenPositionAndRotation::Describe(
    engine::TypeBuilder<UiDataStorageNodeScreenPositionAndRotation>& type) {
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeScreenPositionAndRotation, screenPosition, rotation);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeScreenPositionAndRotation);

void UiDataStorageNodeScreenRectangle::Describe(
    engine::TypeBuilder<UiDataStorageNodeScreenRectangle>& type) {
  // screenPosition comes from this base class, so it isn't listed again below.
  type.Base<UiDataStorageNodeScreenPosition>();
  ENGINE_MEMBERS(UiDataStorageNodeScreenRectangle, screenRectangle);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeScreenRectangle);

ENGINE_REGISTER_TYPE(UiDataStorageNodeRectTransform);

void UiDataStorageNodeRectTransform::SetInstance(
    const std::string& id, const engine::Ref<engine::RectTransform>& element) {
  // Overwriting the entry in place keeps its position in the order. After A, B and again A,
  // GetFirstInstance returns the new element of A.
  if (engine::Ref<engine::RectTransform>* const instance = map_.Find(id)) {
    *instance = element;
  } else {
    map_.Add(id, element);
  }
}

// For an unknown ID, `element` is set to null, so its previous value is lost. A result of true
// only means that the ID was registered; the element may have been destroyed since.
bool UiDataStorageNodeRectTransform::TryGetInstance(
    const std::string& id, engine::Ref<engine::RectTransform>& element) const {
  const engine::Ref<engine::RectTransform>* const instance = map_.Find(id);
  element = instance != nullptr ? *instance : nullptr;
  return instance != nullptr;
}

// The reference points into the map, so a later SetInstance with the same ID changes what the
// caller sees through it.
const engine::Ref<engine::RectTransform>& UiDataStorageNodeRectTransform::GetFirstInstance() const {
  if (map_.IsEmpty()) {
    throw engine::InvalidOperationError("No element has been registered.");
  }
  return map_.begin()->second;
}

void UiDataStorageNodeRectTransformFollower::Describe(
    engine::TypeBuilder<UiDataStorageNodeRectTransformFollower>& type) {
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeRectTransformFollower, followedTransform);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeRectTransformFollower);

// followedTransform refers to another node, so it has to be remapped in addition to what the base
// class handles.
void UiDataStorageNodeRectTransformFollower::RemapReferences(const ReferenceMap& referenceMap) {
  UiDataStorageNode::RemapReferences(referenceMap);
  referenceMap.TryRemap(followedTransform);
}

void UiDataStorageNodeTransformInset::Describe(
    engine::TypeBuilder<UiDataStorageNodeTransformInset>& type) {
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeTransformInset, inset);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeTransformInset);

}  // namespace Brumbold::Ui
