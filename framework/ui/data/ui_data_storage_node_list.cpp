#include "framework/ui/data/ui_data_storage_node_list.h"

#include <algorithm>

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

ENGINE_REGISTER_TYPE(UiDataStorageNodeListOrder);

void UiDataStorageNodeListOrder::AddNode(const engine::Ref<UiDataStorageNode>& node) {
  nodeList_.push_back(node);
  modified_ = true;
}

void UiDataStorageNodeListOrder::RemoveNode(const engine::Ref<UiDataStorageNode>& node) {
  if (const auto found = std::find(nodeList_.begin(), nodeList_.end(), node);
      found != nodeList_.end()) {
    nodeList_.erase(found);
  }
  modified_ = true;
}

void UiDataStorageNodeListOrder::Sort(const CompareFunction& compare) {
  // Sort a std::list, because its merge sort is safe with an inconsistent compare function.
  // std::sort could access elements outside of the vector.
  std::list<engine::Ref<UiDataStorageNode>> sorted(nodeList_.begin(), nodeList_.end());
  sorted.sort([&compare](const auto& left, const auto& right) { return compare(left, right) < 0; });
  nodeList_.assign(sorted.begin(), sorted.end());
  modified_ = true;
}

int UiDataStorageNodeListOrder::GetIndex(const engine::Ref<UiDataStorageNode>& node) const {
  const auto found = std::find(nodeList_.begin(), nodeList_.end(), node);
  return found != nodeList_.end() ? static_cast<int>(found - nodeList_.begin()) : -1;
}

void UiDataStorageNodeList::Describe(engine::TypeBuilder<UiDataStorageNodeList>& type) {
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeList, element, order);
}

ENGINE_REGISTER_TYPE(UiDataStorageNodeList);

void UiDataStorageNodeList::AddNode(const engine::Ref<UiDataStorageNode>& node, Element state) {
  nodeList_.push_back(node);
  dirty_ = true;
  // UiListPopulator creates each element disabled. It enables the element when it handles changes
  // of disabledNodeMap_.
  disabledDirty_ = true;
  if (state == Element::Disabled) {
    DisableNode(node);
  }
  if (order) {
    order->AddNode(node);
  }
}

void UiDataStorageNodeList::RemoveNode(const engine::Ref<UiDataStorageNode>& node) {
  if (order) {
    order->RemoveNode(node);
  }
  // Also remove the node from disabledNodeMap_.
  EnableNode(node);
  if (const auto found = std::find(nodeList_.begin(), nodeList_.end(), node);
      found != nodeList_.end()) {
    nodeList_.erase(found);
  }
  dirty_ = true;
}

void UiDataStorageNodeList::RemoveAll() {
  if (order) {
    for (const engine::Ref<UiDataStorageNode>& node : nodeList_) {
      order->RemoveNode(node);
    }
  }
  nodeList_.clear();
  disabledNodeMap_.clear();
  dirty_ = true;
  disabledDirty_ = true;
}

bool UiDataStorageNodeList::DisableNode(const engine::Ref<UiDataStorageNode>& node) {
  const bool isNew = disabledNodeMap_.insert(node).second;
  disabledDirty_ |= isNew;
  return isNew;
}

bool UiDataStorageNodeList::EnableNode(const engine::Ref<UiDataStorageNode>& node) {
  const bool wasDisabled = disabledNodeMap_.erase(node) > 0;
  disabledDirty_ |= wasDisabled;
  return wasDisabled;
}

}  // namespace Brumbold::Ui
