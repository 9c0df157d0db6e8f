#pragma once

#include <glm/vec2.hpp>
#include <optional>
#include <string>

#include "framework/persistence/values/insertion_ordered_map.h"
#include "framework/ui/data/ui_data_storage_node.h"

// Data nodes through which the game controls scroll views and their pages.
namespace Brumbold::Ui {

class UiDataStorageNodeScrollView final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeScrollView>& type);

  // Called by UiScrollViewPopulator when the player starts to drag.
  void OnStartedScrolling() { startedScrolling_.Raise(); }
  engine::Event<>& StartedScrolling() { return startedScrolling_; }

  // While true, keeps the view scrolled to its lower left end.
  bool resetNormalizedPosition = false;
  // The scroll position, from 0 at the lower end to 1 at the upper end. Setting it scrolls the view
  // there once. After that, the player can scroll away.
  FloatValue normalizedVerticalPosition;
  BooleanValue interactable;
  BooleanValue horizontal;
  BooleanValue vertical;

 private:
  engine::EventSource<> startedScrolling_;
};

// The priority of a page in a scroll view, which is the sum of `priority` and `modifier`.
// ScrollViewPageSnap::GetPriorityPage returns the page with the highest sum, if that is above 0.
class UiDataStorageNodeScrollViewPagePriority final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeScrollViewPagePriority>& type);

  IntegerValue priority;
  IntegerValue modifier;
};

// Controls one or more scroll views that stop at whole pages. Each of them has its own identifier.
class UiDataStorageNodeScrollViewPageSnap final : public UiDataStorageNode {
 public:
  struct Instance {
    int page = 0;
    int pageCount = 0;
    int priorityPage = 0;
  };

  using IdentifierEvent = engine::Event<const std::string&>;
  using InstanceEvent = engine::Event<const std::string&, const Instance&>;
  // The arguments are the view's identifier, how far the player has dragged the content beyond its
  // limits, and whether the drag is still going on.
  using OverLimitEvent = engine::Event<const std::string&, const glm::vec2&, bool>;

  static void Describe(engine::TypeBuilder<UiDataStorageNodeScrollViewPageSnap>& type);

  // Called by UiScrollViewPageSnapPopulator. Views without an identifier are not registered.
  void RegisterInstance(const std::string& instanceIdentifier, int page, int pageCount,
                        int priorityPage);
  void UnregisterInstance(const std::string& instanceIdentifier);
  void DraggedOverLimit(const std::string& instanceIdentifier, const glm::vec2& overshoot,
                        bool held);

  int GetInstanceCount() const { return static_cast<int>(instanceMap_.GetCount()); }
  // If no view is registered, all numbers in the result are 0.
  Instance GetFirstInstance() const;
  int GetFirstInstancePage() const { return GetFirstInstance().page; }
  int GetFirstInstancePageCount() const { return GetFirstInstance().pageCount; }
  int GetFirstInstancePriorityPage() const { return GetFirstInstance().priorityPage; }

  // Two events with similar names, such as InstanceRegistered and InstanceHasRegistered, report the
  // same change. They are raised in the order in which they are listed here.
  IdentifierEvent& InstanceRegistered() { return instanceRegistered_; }
  IdentifierEvent& InstanceHasRegistered() { return instanceHasRegistered_; }
  IdentifierEvent& InstancePageChanged() { return instancePageChanged_; }
  InstanceEvent& InstancePageHasChanged() { return instancePageHasChanged_; }
  InstanceEvent& InstancePageCountHasChanged() { return instancePageCountHasChanged_; }
  InstanceEvent& InstancePriorityPageHasChanged() { return instancePriorityPageHasChanged_; }
  OverLimitEvent& InstanceDraggedOverLimit() { return instanceDraggedOverLimit_; }
  OverLimitEvent& InstanceHasDraggedOverLimit() { return instanceHasDraggedOverLimit_; }

  BooleanValue interactable;
  // Each assignment scrolls to the page, even if the value stays the same.
  IntegerValue targetPage;

 private:
  // Sets a member of the view's entry in instanceMap_. Returns a copy of the entry if the member
  // has changed. Does nothing if there is no entry: an event handler may have unregistered the
  // view.
  std::optional<Instance> UpdateInstance(const std::string& instanceIdentifier,
                                         int Instance::*member, int value);

  InsertionOrderedMap<Instance> instanceMap_;
  engine::EventSource<const std::string&> instanceRegistered_;
  engine::EventSource<const std::string&> instanceHasRegistered_;
  engine::EventSource<const std::string&> instancePageChanged_;
  engine::EventSource<const std::string&, const Instance&> instancePageHasChanged_;
  engine::EventSource<const std::string&, const Instance&> instancePageCountHasChanged_;
  engine::EventSource<const std::string&, const Instance&> instancePriorityPageHasChanged_;
  engine::EventSource<const std::string&, const glm::vec2&, bool> instanceDraggedOverLimit_;
  engine::EventSource<const std::string&, const glm::vec2&, bool> instanceHasDraggedOverLimit_;
};

}  // namespace Brumbold::Ui
