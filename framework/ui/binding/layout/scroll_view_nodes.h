#pragma once

#include <glm/vec2.hpp>
#include <string>

#include "framework/persistence/values/insertion_ordered_map.h"
#include "framework/ui/data/ui_data_storage_node.h"

// What panels say about their scroll views, and learn of them.
namespace Brumbold::Ui {

class UiDataStorageNodeScrollView final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeScrollView>& type);

  // The player has begun to drag.
  void OnStartedScrolling() { startedScrolling_.Raise(); }
  engine::Event<>& StartedScrolling() { return startedScrolling_; }

  // Holds the view at its lower left end for as long as it is set.
  bool resetNormalizedPosition = false;
  // From 0 at the lower end to 1. The view moves there at each change, and is free afterwards.
  FloatValue normalizedVerticalPosition;
  BooleanValue interactable;
  BooleanValue horizontal;
  BooleanValue vertical;

 private:
  engine::EventSource<> startedScrolling_;
};

// The page is shown first whose sum of both numbers is the highest one above 0.
class UiDataStorageNodeScrollViewPagePriority final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeScrollViewPagePriority>& type);

  IntegerValue priority;
  IntegerValue modifier;
};

// Several views of pages may share this node; each has its identifier.
class UiDataStorageNodeScrollViewPageSnap final : public UiDataStorageNode {
 public:
  struct Instance {
    int page = 0;
    int pageCount = 0;
    int priorityPage = 0;
  };

  using IdentifierEvent = engine::Event<const std::string&>;
  using InstanceEvent = engine::Event<const std::string&, const Instance&>;
  // With how far the content is pulled beyond its range, and whether the finger still holds it.
  using OverLimitEvent = engine::Event<const std::string&, const glm::vec2&, bool>;

  static void Describe(engine::TypeBuilder<UiDataStorageNodeScrollViewPageSnap>& type);

  // For the populators. A view without an identifier is not kept.
  void RegisterInstance(const std::string& instanceIdentifier, int page, int pageCount,
                        int priorityPage);
  void UnregisterInstance(const std::string& instanceIdentifier);
  void DraggedOverLimit(const std::string& instanceIdentifier, const glm::vec2& overshoot,
                        bool held);

  int GetInstanceCount() const { return static_cast<int>(instanceMap_.GetCount()); }
  // All 0 as long as there is none.
  Instance GetFirstInstance() const;
  int GetFirstInstancePage() const { return GetFirstInstance().page; }
  int GetFirstInstancePageCount() const { return GetFirstInstance().pageCount; }
  int GetFirstInstancePriorityPage() const { return GetFirstInstance().priorityPage; }

  // Of each pair, the first one is raised first.
  IdentifierEvent& InstanceRegistered() { return instanceRegistered_; }
  IdentifierEvent& InstanceHasRegistered() { return instanceHasRegistered_; }
  IdentifierEvent& InstancePageChanged() { return instancePageChanged_; }
  InstanceEvent& InstancePageHasChanged() { return instancePageHasChanged_; }
  InstanceEvent& InstancePageCountHasChanged() { return instancePageCountHasChanged_; }
  InstanceEvent& InstancePriorityPageHasChanged() { return instancePriorityPageHasChanged_; }
  OverLimitEvent& InstanceDraggedOverLimit() { return instanceDraggedOverLimit_; }
  OverLimitEvent& InstanceHasDraggedOverLimit() { return instanceHasDraggedOverLimit_; }

  BooleanValue interactable;
  // Every assignment turns to the page, also that of the same one.
  IntegerValue targetPage;

 private:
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
