/*
 * Stores clones by their original node and also in a list that keeps their order.
 */
#include "framework/ui/data/reference_map.h"

#include "framework/ui/data/ui_data_storage_node.h"

namespace Brumbold::Ui {

void ReferenceMap::AddMapping(const engine::Ref<UiDataStorageNode>& originalNode,
                              const engine::Ref<UiDataStorageNode>& remapNode) {
  // emplace leaves an existing entry as it is, and the throw skips push_back, so map and list stay
  // in step.
  if (!map_.emplace(originalNode, remapNode).second) {
    throw engine::DuplicateKeyError("An item with the same key has already been added. Key: " +
                                    originalNode->identifier);
  }
  remappedNodes_.push_back(remapNode);
}

engine::Ref<UiDataStorageNode> ReferenceMap::FindClone(
    const engine::Ref<UiDataStorageNode>& node) const {
  // A null node is not looked up and gives a null result, like an unmapped one.
  const auto found = node ? map_.find(node) : map_.end();
  return found != map_.end() ? found->second : engine::Ref<UiDataStorageNode>();
}

}  // namespace Brumbold::Ui
