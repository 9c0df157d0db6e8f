#pragma once

#include <unordered_map>
#include <vector>

#include "engine/base/errors.h"
#include "engine/base/ref.h"

namespace Brumbold::Ui {

class UiDataStorageNode;

// Which node was cloned from which, for one cloning: references among the originals then lead to
// the clones.
class ReferenceMap {
 public:
  // A second clone of the same node raises a duplicate-key error.
  void AddMapping(const engine::Ref<UiDataStorageNode>& originalNode,
                  const engine::Ref<UiDataStorageNode>& remapNode);

  // In the order in which they were added.
  const std::vector<engine::Ref<UiDataStorageNode>>& GetRemappedNodes() const {
    return remappedNodes_;
  }

  // The node itself when it has no clone.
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
      throw engine::InvalidCastError("The clone of a node is of another kind.");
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
