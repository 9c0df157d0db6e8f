#pragma once

#include <unordered_map>
#include <unordered_set>

#include "framework/ui/binding/bound_populator.h"
#include "framework/ui/data/ui_data_storage_node_list.h"
#include "framework/ui/data/ui_populator.h"
#include "framework/ui/scrolling/scroll_view_locator.h"

namespace Brumbold::Ui {

// A populator whose elements a scroll view can scroll to.
class UiLocatorContainerPopulator : public UiPopulator, public IUiLocatorContainer {
 public:
  ENGINE_BASES(UiLocatorContainerPopulator, UiPopulator, IUiLocatorContainer);
};

// Keeps the elements of a list in the order of another node, from their parent's first child on.
class UiListOrderPopulator final : public BoundPopulator<UiDataStorageNodeListOrder> {
 public:
  static void Describe(engine::TypeBuilder<UiListOrderPopulator>& type);

  // For the populator of the list, which makes the elements.
  void Add(const engine::Ref<UiDataStorageNode>& node, const engine::Ref<UiPopulator>& populator);
  void Remove(const engine::Ref<UiDataStorageNode>& node) { map_.erase(node); }
  // The elements have been put in the order of the list.
  void OnListOrdered() { modified_ = true; }

 protected:
  bool Setup() override { return static_cast<bool>(node_); }
  void Refresh() override;

 private:
  // False as long as the order names other nodes than there are elements: the list may be about to
  // follow.
  bool Reorder() const;

  std::unordered_map<engine::Ref<UiDataStorageNode>, engine::Ref<UiPopulator>> map_;
  bool modified_ = false;
};

// Shows a list: a copy of one element for each of its nodes. A copy stays as long as its node is in
// the list.
class UiListPopulator final
    : public BoundPopulator<UiDataStorageNodeList, UiLocatorContainerPopulator> {
 public:
  static void Describe(engine::TypeBuilder<UiListPopulator>& type);

  // Of the elements that are locators and have an identifier; the last one with it counts.
  UiLocatorMap GetLocators() const override;

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  void UpdateMap(const UiDataStorageNodeList::NodeList& nodeList);
  void AddElement(const engine::Ref<UiDataStorageNode>& node);
  void RemoveElement(const engine::Ref<UiDataStorageNode>& node);
  void UpdateDisableMap(const UiDataStorageNodeList::NodeSet& disableMap);

  // The template of the copies. Its object stays inactive.
  engine::Ref<UiPopulator> element_;
  engine::Ref<UiListOrderPopulator> order_;
  // Otherwise the copies are the first children of their parent.
  bool orderAfterElement_ = false;

  std::unordered_map<engine::Ref<UiDataStorageNode>, engine::Ref<UiPopulator>> elementMap_;
  UiDataStorageNodeList::NodeSet disabledElementMap_;
};

}  // namespace Brumbold::Ui
