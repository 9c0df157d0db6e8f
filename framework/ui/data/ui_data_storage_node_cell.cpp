#include "framework/ui/data/ui_data_storage_node_cell.h"

#include "engine/type/type_builder.h"
#include "framework/ui/data/ui_data_storage_asset.h"

namespace Brumbold::Ui {

void UiDataStorageNodeCell::Describe(engine::TypeBuilder<UiDataStorageNodeCell>& type) {
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeCell, components);
}

ENGINE_REGISTER_TYPE(UiDataStorageNodeCell);

void UiDataStorageNodeCell::OnAddNode(ReferenceMap& referenceMap) {
  UiDataStorageNode::OnAddNode(referenceMap);
  const engine::Ref<UiDataStorageAsset> container = GetDataStorageAsset();
  for (engine::Ref<UiDataStorageNode>& component : components) {
    const engine::Ref<UiDataStorageNode> original = component;
    const engine::Ref<UiDataStorageNode> clone = container->AddNode(
        referenceMap, engine::TypeOfObject(*original), original, customIdentifier);
    referenceMap.AddMapping(original, clone);
    component = clone;
  }
  // Do this after all components have been cloned, because they may refer to each other.
  for (const engine::Ref<UiDataStorageNode>& clone : referenceMap.GetRemappedNodes()) {
    clone->RemapReferences(referenceMap);
  }
}

void UiDataStorageNodeCell::OnRemoveNode() {
  const engine::Ref<UiDataStorageAsset> container = GetDataStorageAsset();
  for (const engine::Ref<UiDataStorageNode>& component : components) {
    container->RemoveNode(engine::TypeOfObject(*component), component);
  }
}

}  // namespace Brumbold::Ui
