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
  if (!map_.emplace(node, populator).second) {
    throw engine::DuplicateKeyError("The node already has an element.");
  }
}

void UiListOrderPopulator::Refresh() {
  modified_ |= node_->AcquireModified();
  if (modified_) {
    modified_ = !Reorder();
  }
}

bool UiListOrderPopulator::Reorder() const {
  if (node_->GetCount() != static_cast<int>(map_.size())) {
    return false;
  }
  std::vector<engine::Ref<UiPopulator>> orderedPopulators(map_.size());
  for (const auto& [node, populator] : map_) {
    const int index = node_->GetIndex(node);
    if (index < 0) {
      return false;
    }
    orderedPopulators[static_cast<std::size_t>(index)] = populator;
  }
  for (std::size_t place = 0; place < orderedPopulators.size(); ++place) {
    orderedPopulators[place]->GetSceneObject()->SetSiblingIndex(place);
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
    UpdateMap(UiDataStorageNodeList::NodeList(node_->GetNodeList()));
  }
  if (node_->AcquireModifiedDisableMap()) {
    UpdateDisableMap(UiDataStorageNodeList::NodeSet(node_->GetDisabledNodeMap()));
  }
}

void UiListPopulator::UpdateMap(const UiDataStorageNodeList::NodeList& nodeList) {
  UiDataStorageNodeList::NodeSet stale;
  for (const auto& [node, populator] : elementMap_) {
    stale.insert(node);
  }
  for (const engine::Ref<UiDataStorageNode>& node : nodeList) {
    if (stale.erase(node) == 0) {
      AddElement(node);
    }
  }
  for (const engine::Ref<UiDataStorageNode>& node : stale) {
    RemoveElement(node);
  }

  std::size_t index = orderAfterElement_ ? element_->GetSceneObject()->GetSiblingIndex() + 1 : 0;
  for (const engine::Ref<UiDataStorageNode>& node : nodeList) {
    elementMap_.at(node)->GetSceneObject()->SetSiblingIndex(index++);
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
  disabledElementMap_.insert(node);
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
  disabledElementMap_.erase(node);
  if (order_) {
    order_->Remove(node);
  }
}

void UiListPopulator::UpdateDisableMap(const UiDataStorageNodeList::NodeSet& disableMap) {
  for (const engine::Ref<UiDataStorageNode>& node : disableMap) {
    if (!elementMap_.contains(node)) {
      throw engine::KeyNotFoundError("Only nodes in the list can be disabled.");
    }
  }
  std::vector<engine::Ref<UiPopulator>> toDisable;
  std::vector<engine::Ref<UiPopulator>> toEnable;
  // Loop over the node list, not over disableMap, because disableMap is a set and has no defined
  // order.
  for (const engine::Ref<UiDataStorageNode>& node : node_->GetNodeList()) {
    const bool disabled = disableMap.contains(node);
    const auto found = elementMap_.find(node);
    if (found != elementMap_.end() && disabled != disabledElementMap_.contains(node)) {
      (disabled ? toDisable : toEnable).push_back(found->second);
    }
  }
  disabledElementMap_ = disableMap;
  for (const engine::Ref<UiPopulator>& populator : toDisable) {
    populator->GetSceneObject()->SetActive(false);
  }
  for (const engine::Ref<UiPopulator>& populator : toEnable) {
    populator->GetSceneObject()->SetActive(true);
  }
}

}  // namespace Brumbold::Ui
