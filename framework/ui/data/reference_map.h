#pragma once

#include <unordered_map>
#include <vector>

#include "engine/base/errors.h"
#include "engine/base/ref.h"

namespace Brumbold::Ui {

class UiDataStorageNode;

// Maps nodes to their clones, so that references between cloned nodes can be redirected to the
// clones.
class ReferenceMap {
 public:
  // Throws a DuplicateKeyError if the node already has a clone.
  void AddMapping(const engine::Ref<UiDataStorageNode>& originalNode,
                  const engine::Ref<UiDataStorageNode>& remapNode);

  // The clones, in the order in which they were added.
  const std::vector<engine::Ref<UiDataStorageNode>>& GetRemappedNodes() const {
    return remappedNodes_;
  }

  // Returns the node's clone, or the node itself if it has none.
  template <typename TNode>
  engine::Ref<TNode> Remap(engine::Ref<TNode> node) const {
    TryRemap(node);
    return node;
  }
  template <typename TNode>
  bool TryRemap(engine::Ref<TNode>& node) const {
    const engine::Ref<UiDataStorageNode> clone = FindClone(node);
    if (!clone) {
      return false;
    }
    const engine::Ref<TNode> remapped = clone.As<TNode>();
    if (!remapped) {
      throw engine::InvalidCastError("The clone of a node has another class.");
    }
    node = remapped;
    return true;
  }
  template <typename TNode>
  void RemapAll(std::vector<engine::Ref<TNode>>& nodes) const {
    for (engine::Ref<TNode>& node : nodes) {
      TryRemap(node);
    }
  }

 private:
  engine::Ref<UiDataStorageNode> FindClone(const engine::Ref<UiDataStorageNode>& node) const;

  std::unordered_map<engine::Ref<UiDataStorageNode>, engine::Ref<UiDataStorageNode>> map_;
  std::vector<engine::Ref<UiDataStorageNode>> remappedNodes_;
};

}  // namespace Brumbold::Ui
