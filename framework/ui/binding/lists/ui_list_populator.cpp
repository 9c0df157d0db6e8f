#include "framework/ui/binding/lists/ui_list_populator.h"

#include "engine/assets/instantiate.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/hierarchy_helper.h"

namespace Brumbold::Ui {

void UiListOrderPopulator::Describe(engine::TypeBuilder<UiListOrderPopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeListOrder>>();
  type.Member("orderData", &UiListOrderPopulator::node_);
}
ENGINE_REGISTER_TYPE(UiListOrderPopulator);

void UiListOrderPopulator::Add(const engine::Ref<UiDataStorageNode>& node,
                               const engine::Ref<UiPopulator>& populator) {
  const bool isNew = elementMap_.emplace(node, populator).second;
  if (!isNew) {
    throw engine::DuplicateKeyError("The node already has an element.");
  }
}

void UiListOrderPopulator::Refresh() {
  if (node_->AcquireModified()) {
    needsReorder_ = true;
  }
  if (needsReorder_) {
    const bool isReordered = TryReorder();
    needsReorder_ = !isReordered;
  }
}

bool UiListOrderPopulator::TryReorder() const {
  // Wait until UiListPopulator has created and removed elements to match the data node.
  if (node_->GetCount() != static_cast<int>(elementMap_.size())) {
    return false;
  }
  std::vector<engine::Ref<UiPopulator>> orderedPopulators(elementMap_.size());
  for (const auto& [node, populator] : elementMap_) {
    const int index = node_->GetIndex(node);
    if (index < 0) {
      return false;
    }
    orderedPopulators[static_cast<std::size_t>(index)] = populator;
  }
  for (std::size_t index = 0; index < orderedPopulators.size(); ++index) {
    orderedPopulators[index]->GetSceneObject()->SetSiblingIndex(index);
  }
  return true;
}

void UiListPopulator::Describe(engine::TypeBuilder<UiListPopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeList, UiLocatorContainerPopulator>>();
  type.Member("listData", &UiListPopulator::node_);
  ENGINE_MEMBERS(UiListPopulator, element_, order_, orderAfterElement_);
}
ENGINE_REGISTER_TYPE(UiListPopulator);

UiLocatorMap UiListPopulator::GetLocators() const {
  UiLocatorMap locators;
  for (const engine::Ref<UiDataStorageNode>& node : node_->GetNodeList()) {
    const auto found = elementMap_.find(node);
    if (found == elementMap_.end()) {
      continue;
    }
    const engine::Ref<IUiLocator> locator = found->second.As<IUiLocator>();
    if (locator && !locator->GetId().empty()) {
      locators[locator->GetId()] = locator;
    }
  }
  return locators;
}

bool UiListPopulator::Setup() {
  if (!node_ || !element_) {
    return false;
  }
  element_->GetSceneObject()->SetActive(false);
  return true;
}

void UiListPopulator::Refresh() {
  if (node_->AcquireModifiedList()) {
    // Copy the list first, because creating or removing an element may run code that changes the
    // list.
    const UiDataStorageNodeList::NodeList nodeList = node_->GetNodeList();
    UpdateMap(nodeList);
    ArrangeElements(nodeList);
  }
  // If creating an element has changed the list again, wait for the next refresh, which first
  // creates the missing elements.
  if (!node_->IsListModified() && node_->AcquireModifiedDisableMap()) {
    UpdateVisibility(node_->GetDisabledNodeMap());
  }
}

void UiListPopulator::UpdateMap(const UiDataStorageNodeList::NodeList& nodeList) {
  // At first, this set contains the nodes of all elements. Those that are still in nodeList are
  // erased below.
  UiDataStorageNodeList::NodeSet removedNodes;
  for (const auto& [node, populator] : elementMap_) {
    removedNodes.insert(node);
  }
  for (const engine::Ref<UiDataStorageNode>& node : nodeList) {
    const bool hasElement = removedNodes.erase(node) > 0;
    if (!hasElement) {
      AddElement(node);
    }
  }
  for (const engine::Ref<UiDataStorageNode>& node : removedNodes) {
    RemoveElement(node);
  }
}

void UiListPopulator::ArrangeElements(const UiDataStorageNodeList::NodeList& nodeList) {
  std::size_t index = orderAfterElement_ ? element_->GetSceneObject()->GetSiblingIndex() + 1 : 0;
  for (const engine::Ref<UiDataStorageNode>& node : nodeList) {
    elementMap_.at(node)->GetSceneObject()->SetSiblingIndex(index);
    ++index;
  }
  if (order_) {
    order_->OnListOrdered();
  }
}

void UiListPopulator::AddElement(const engine::Ref<UiDataStorageNode>& node) {
  // The copy is inactive, like element_, so that it doesn't start before it gets its node.
  const engine::Ref<UiPopulator> populator =
      engine::InstantiateAs(element_, element_->GetSceneObject()->GetParent());
  populator->Register(node);
  // Deactivate the object again, because Register activates it if the populator is a
  // UiEnablePopulator.
  populator->GetSceneObject()->SetActive(false);
  elementMap_.emplace(node, populator);
  // Refresh shows all hidden elements next, except those of disabled nodes.
  hiddenNodes_.insert(node);
  if (order_) {
    order_->Add(node, populator);
  }
}

void UiListPopulator::RemoveElement(const engine::Ref<UiDataStorageNode>& node) {
  const auto found = elementMap_.find(node);
  if (found->second) {
    Hierarchy::HierarchyHelper::Destroy(found->second->GetSceneObject());
  }
  elementMap_.erase(found);
  hiddenNodes_.erase(node);
  if (order_) {
    order_->Remove(node);
  }
}

void UiListPopulator::UpdateVisibility(const UiDataStorageNodeList::NodeSet& disabledNodes) {
  for (const engine::Ref<UiDataStorageNode>& node : disabledNodes) {
    if (!elementMap_.contains(node)) {
      throw engine::KeyNotFoundError("Only nodes in the list can be disabled.");
    }
  }
  // Find the elements first, because SetActive may run code that changes the node list.
  const auto toHide = FindElements(disabledNodes, hiddenNodes_);
  const auto toShow = FindElements(hiddenNodes_, disabledNodes);
  hiddenNodes_ = disabledNodes;
  for (const engine::Ref<UiPopulator>& populator : toHide) {
    populator->GetSceneObject()->SetActive(false);
  }
  for (const engine::Ref<UiPopulator>& populator : toShow) {
    populator->GetSceneObject()->SetActive(true);
  }
}

std::vector<engine::Ref<UiPopulator>> UiListPopulator::FindElements(
    const UiDataStorageNodeList::NodeSet& nodes,
    const UiDataStorageNodeList::NodeSet& excludedNodes) const {
  std::vector<engine::Ref<UiPopulator>> elements;
  // Loop over the node list, not over `nodes`, because a set has no defined order.
  for (const engine::Ref<UiDataStorageNode>& node : node_->GetNodeList()) {
    const auto found = elementMap_.find(node);
    if (found != elementMap_.end() && nodes.contains(node) && !excludedNodes.contains(node)) {
      elements.push_back(found->second);
    }
  }
  return elements;
}

}  // namespace Brumbold::Ui
