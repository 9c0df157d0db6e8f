#pragma once

#include <unordered_map>

#include "framework/ui/binding/bound_populator.h"
#include "framework/ui/data/ui_data_storage_node_list.h"
#include "framework/ui/data/ui_populator.h"
#include "framework/ui/scrolling/scroll_view_locator.h"

namespace Brumbold::Ui {

// Base class of UI components whose elements a scroll view can scroll to.
class UiLocatorContainerPopulator : public UiPopulator, public IUiLocatorContainer {
 public:
  ENGINE_BASES(UiLocatorContainerPopulator, UiPopulator, IUiLocatorContainer);
};

// Sorts the elements of a UiListPopulator into the order that the data node specifies, and makes
// them the first children of their parent.
class UiListOrderPopulator final : public BoundPopulator<UiDataStorageNodeListOrder> {
 public:
  static void Describe(engine::TypeBuilder<UiListOrderPopulator>& type);

  // Called by UiListPopulator when it creates or removes an element.
  void Add(const engine::Ref<UiDataStorageNode>& node, const engine::Ref<UiPopulator>& populator);
  void Remove(const engine::Ref<UiDataStorageNode>& node) { elementMap_.erase(node); }
  // Called when UiListPopulator has arranged the elements in its own order. The next refresh then
  // sorts them again.
  void OnListOrdered() { needsReorder_ = true; }

 protected:
  bool Setup() override { return static_cast<bool>(node_); }
  void Refresh() override;

 private:
  // Puts the elements' objects into the order that the data node specifies. Returns false if
  // UiListPopulator still has to create or remove some of the elements. The next refresh then tries
  // again.
  bool TryReorder() const;

  // The list's elements and their nodes.
  std::unordered_map<engine::Ref<UiDataStorageNode>, engine::Ref<UiPopulator>> elementMap_;
  bool needsReorder_ = false;
};

// Shows a list by creating a copy of element_ for each data node in the list. A copy exists as long
// as its node is in the list.
class UiListPopulator final
    : public BoundPopulator<UiDataStorageNodeList, UiLocatorContainerPopulator> {
 public:
  static void Describe(engine::TypeBuilder<UiListPopulator>& type);

  // Returns the elements that a scroll view can scroll to, by identifier. If several elements have
  // the same identifier, returns the last one.
  UiLocatorMap GetLocators() const override;

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  // Creates the elements of new nodes, and removes those of removed nodes.
  void UpdateMap(const UiDataStorageNodeList::NodeList& nodeList);
  void ArrangeElements(const UiDataStorageNodeList::NodeList& nodeList);
  void AddElement(const engine::Ref<UiDataStorageNode>& node);
  void RemoveElement(const engine::Ref<UiDataStorageNode>& node);
  // Hides the elements of these nodes, and shows all others.
  void UpdateVisibility(const UiDataStorageNodeList::NodeSet& disabledNodes);
  // Returns the elements whose nodes are in `nodes`, but not in `excludedNodes`, in list order.
  std::vector<engine::Ref<UiPopulator>> FindElements(
      const UiDataStorageNodeList::NodeSet& nodes,
      const UiDataStorageNodeList::NodeSet& excludedNodes) const;

  // The template that is copied for each node. Its own object stays inactive.
  engine::Ref<UiPopulator> element_;
  engine::Ref<UiListOrderPopulator> order_;
  // Whether the copies of element_ are placed directly after it in the hierarchy. Otherwise, they
  // are placed before all other children of their parent.
  bool orderAfterElement_ = false;

  // The copies of element_ and their nodes.
  std::unordered_map<engine::Ref<UiDataStorageNode>, engine::Ref<UiPopulator>> elementMap_;
  // The nodes whose elements are hidden.
  UiDataStorageNodeList::NodeSet hiddenNodes_;
};

}  // namespace Brumbold::Ui
