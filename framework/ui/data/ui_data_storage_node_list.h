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
  // Negative when the first goes before the second, 0 when they are equal.
  using CompareFunction = std::function<int(const engine::Ref<UiDataStorageNode>&,
                                            const engine::Ref<UiDataStorageNode>&)>;

  ENGINE_BASES(UiDataStorageNodeListOrder, UiDataStorageNode);

  void AddNode(const engine::Ref<UiDataStorageNode>& node);
  void RemoveNode(const engine::Ref<UiDataStorageNode>& node);
  // A function that contradicts itself gives some order.
  void Sort(const CompareFunction& compare);

  int GetCount() const { return static_cast<int>(nodeList_.size()); }
  // -1 when it is not there.
  int GetIndex(const engine::Ref<UiDataStorageNode>& node) const;
  // Whether anything has changed since the last call.
  bool AcquireModified() { return std::exchange(modified_, false); }

 private:
  std::vector<engine::Ref<UiDataStorageNode>> nodeList_;
  bool modified_ = false;
};

// Repeated content: the clones of one element, in the order in which they were added. Elements are
// added and removed through the panel's manager, which makes and destroys the clones.
class UiDataStorageNodeList final : public UiDataStorageNode {
 public:
  using NodeList = std::list<engine::Ref<UiDataStorageNode>>;
  using NodeSet = std::unordered_set<engine::Ref<UiDataStorageNode>>;

  static void Describe(engine::TypeBuilder<UiDataStorageNodeList>& type);

  int GetCount() const { return static_cast<int>(nodeList_.size()); }

  enum class Element { Enabled, Disabled };
  void AddNode(const engine::Ref<UiDataStorageNode>& node, Element state = Element::Enabled);
  void RemoveNode(const engine::Ref<UiDataStorageNode>& node);
  // The clones stay in the container until it shuts down.
  void RemoveAll();

  // Hides an element or shows it again. False when it was so already.
  bool DisableNode(const engine::Ref<UiDataStorageNode>& node);
  bool EnableNode(const engine::Ref<UiDataStorageNode>& node);

  // For the one populator that shows the list: whether there was a change since the last call.
  bool AcquireModifiedList() { return std::exchange(dirty_, false); }
  bool AcquireModifiedDisableMap() { return std::exchange(disabledDirty_, false); }
  const NodeList& GetNodeList() const { return nodeList_; }
  const NodeSet& GetDisabledNodeMap() const { return disabledNodeMap_; }

  // The template of the elements.
  engine::Ref<UiDataStorageNode> element;
  // May be empty. A clone of the list shares it with its template.
  engine::Ref<UiDataStorageNodeListOrder> order;

 private:
  NodeList nodeList_;
  NodeSet disabledNodeMap_;
  bool dirty_ = false;
  bool disabledDirty_ = false;
};

}  // namespace Brumbold::Ui
