/*
 * Manages the lifetime of a panel's nodes. Initialise and Shutdown walk through all nodes, while
 * AddNode and RemoveNode handle single clones as list elements come and go. Nodes find their
 * manager through this container, so the order in which the manager, the container and the nodes
 * are connected matters.
 */
#include "framework/ui/data/ui_data_storage_asset.h"

#include "engine/assets/instantiate.h"
#include "engine/base/errors.h"
#include "engine/base/object_heap.h"
#include "engine/type/type_builder.h"
#include "framework/ui/data/ui_manager_services.h"

namespace Brumbold::Ui {

void UiDataStorageAsset::Describe(engine::TypeBuilder<UiDataStorageAsset>& type) {
  type.Base<DataStorageAsset>();
  type.Member("globalData", &UiDataStorageAsset::globalData_).Private();
  type.Member("persistentData", &UiDataStorageAsset::persistentData_).Private();
}

ENGINE_REGISTER_TYPE(UiDataStorageAsset);

const engine::Type& UiDataStorageAsset::GetBaseNodeType() const {
  return engine::TypeOf<UiDataStorageNode>();
}

std::vector<std::string> UiDataStorageAsset::GetNamePrefixList() const {
  return {"DataStorage", "UiDataStorageNode", "UiData"};
}

void UiDataStorageAsset::Initialise(const engine::Ref<UiManagerServices>& ownerManager) {
  // Set before the loop, because nodes already ask for the manager in OnInitialise.
  uiManager_ = ownerManager;
  // The loop runs over a separate list, so a node may add clones meanwhile. AddNode initialises
  // those itself.
  for (const engine::Ref<UiDataStorageNode>& node : GetUiDataStorage()) {
    // The empty original tells the node that it isn't a clone.
    node->OnInitialise(nullptr);
  }
}

void UiDataStorageAsset::Shutdown() {
  for (const engine::Ref<UiDataStorageNode>& node : GetUiDataStorage()) {
    node->OnShutdown();
  }
  // Cleared last, so that nodes can still reach the manager while they shut down.
  uiManager_ = nullptr;
}

std::vector<engine::Ref<UiDataStorageNode>> UiDataStorageAsset::GetUiDataStorage() const {
  return GetDataStorageList<UiDataStorageNode>();
}

engine::Ref<UiDataStorageNode> UiDataStorageAsset::AddNode(
    ReferenceMap& referenceMap, const engine::Type& nodeType,
    const engine::Ref<UiDataStorageNode>& original, const std::string& customIdentifier) {
  const engine::Ref<UiDataStorageNode> clone = engine::InstantiateAs(original);
  const std::string& group = nodeType.GetShortName();
  DataManagement::DataStorageNode::List* nodes = nodeMap_.Find(group);
  if (nodes == nullptr) {
    nodes = &nodeMap_.Add(group, {});
  }
  nodes->push_back(clone);
  // Must come before OnInitialise, because the clone gets its manager through the container.
  clone->SetAsset(this);
  clone->customIdentifier = customIdentifier;
  clone->OnAddNode(referenceMap);
  clone->OnInitialise(original);
  return clone;
}

void UiDataStorageAsset::RemoveNode(const engine::Type& nodeType,
                                    const engine::Ref<UiDataStorageNode>& node) {
  const std::string& group = nodeType.GetShortName();
  DataManagement::DataStorageNode::List* const nodes = nodeMap_.Find(group);
  if (nodes == nullptr) {
    throw engine::KeyNotFoundError("There is no " + group + " in the container.");
  }
  std::erase(*nodes, node);
  if (nodes->empty()) {
    // An empty group is dropped, so a missing group means that there are no such nodes. The list
    // no longer exists after this, so don't use the pointer again.
    nodeMap_.Remove(group);
  }
  node->OnRemoveNode();
  node->OnShutdown();
  engine::Destroy(node);
}

}  // namespace Brumbold::Ui
