#pragma once

#include <functional>
#include <list>
#include <unordered_set>
#include <utility>
#include <vector>

#include "framework/ui/data/ui_data_storage_node.h"

namespace Brumbold::Ui {

// The order in which the elements of a list are shown.
class UiDataStorageNodeListOrder final : public UiDataStorageNode {
 public:
  // Returns a negative number if the first node goes before the second, a positive number if it
  // goes after the second, and 0 if they are equal.
  using CompareFunction = std::function<int(const engine::Ref<UiDataStorageNode>&,
                                            const engine::Ref<UiDataStorageNode>&)>;

  ENGINE_BASES(UiDataStorageNodeListOrder, UiDataStorageNode);

  void AddNode(const engine::Ref<UiDataStorageNode>& node);
  void RemoveNode(const engine::Ref<UiDataStorageNode>& node);
  // An inconsistent compare function is safe, but the resulting order is unspecified.
  void Sort(const CompareFunction& compare);

  int GetCount() const { return static_cast<int>(nodeList_.size()); }
  // Returns -1 if the node is not in the list.
  int GetIndex(const engine::Ref<UiDataStorageNode>& node) const;
  // Returns whether the nodes or their order have changed since the last call.
  bool AcquireModified() { return std::exchange(modified_, false); }

 private:
  std::vector<engine::Ref<UiDataStorageNode>> nodeList_;
  bool modified_ = false;
};

// A list of repeated content: clones of one template element, in the order in which they were
// added. Call UiManager::CloneListElement and RemoveListElement to change it, because these also
// create and destroy the clones.
class UiDataStorageNodeList final : public UiDataStorageNode {
 public:
  using NodeList = std::list<engine::Ref<UiDataStorageNode>>;
  using NodeSet = std::unordered_set<engine::Ref<UiDataStorageNode>>;

  static void Describe(engine::TypeBuilder<UiDataStorageNodeList>& type);

  int GetCount() const { return static_cast<int>(nodeList_.size()); }

  enum class Element { Enabled, Disabled };
  void AddNode(const engine::Ref<UiDataStorageNode>& node, Element state = Element::Enabled);
  void RemoveNode(const engine::Ref<UiDataStorageNode>& node);
  // Empties the list, but doesn't destroy the elements' nodes. They exist until the list's panel
  // closes.
  void RemoveAll();

  // Hide an element or show it again. Return false if nothing changed.
  bool DisableNode(const engine::Ref<UiDataStorageNode>& node);
  bool EnableNode(const engine::Ref<UiDataStorageNode>& node);

  // Return whether something has changed since the last call. Only UiListPopulator may call these
  // functions, because each call resets the result.
  bool AcquireModifiedList() { return std::exchange(dirty_, false); }
  bool AcquireModifiedDisableMap() { return std::exchange(disabledDirty_, false); }
  // Returns what the next call of AcquireModifiedList will return.
  bool IsListModified() const { return dirty_; }
  const NodeList& GetNodeList() const { return nodeList_; }
  const NodeSet& GetDisabledNodeMap() const { return disabledNodeMap_; }

  // The node that is cloned for each new element.
  engine::Ref<UiDataStorageNode> element;
  // The order in which the elements are shown. May be empty. Clones of this list share it.
  engine::Ref<UiDataStorageNodeListOrder> order;

 private:
  NodeList nodeList_;
  NodeSet disabledNodeMap_;
  bool dirty_ = false;
  bool disabledDirty_ = false;
};

}  // namespace Brumbold::Ui
