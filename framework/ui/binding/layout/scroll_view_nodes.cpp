/*
 * Describes the scroll view nodes and tracks the views that use a page snap node. RegisterInstance
 * takes both the first report of a view and its later ones: it stores the values under the view's
 * ID and raises events for those that differ from the stored ones. Drag events are passed on
 * without being stored.
 */
#include "framework/ui/binding/layout/scroll_view_nodes.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiDataStorageNodeScrollView::Describe(engine::TypeBuilder<UiDataStorageNodeScrollView>& type) {
  using Node = UiDataStorageNodeScrollView;
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(Node, resetNormalizedPosition, normalizedVerticalPosition, interactable,
                 horizontal, vertical);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeScrollView);

void UiDataStorageNodeScrollViewPagePriority::Describe(
    engine::TypeBuilder<UiDataStorageNodeScrollViewPagePriority>& type) {
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeScrollViewPagePriority, priority, modifier);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeScrollViewPagePriority);

void UiDataStorageNodeScrollViewPageSnap::Describe(
    engine::TypeBuilder<UiDataStorageNodeScrollViewPageSnap>& type) {
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeScrollViewPageSnap, interactable, targetPage);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeScrollViewPageSnap);

void UiDataStorageNodeScrollViewPageSnap::RegisterInstance(const std::string& instanceIdentifier,
                                                           int page, int pageCount,
                                                           int priorityPage) {
  // A view without an ID is ignored: it gets no entry and raises no events.
  if (instanceIdentifier.empty()) {
    return;
  }
  // A new view and a new page are each reported by two events. Listeners can use either of them.
  if (instanceMap_.Find(instanceIdentifier) == nullptr) {
    // The entry is added before the events are raised, so listeners can already find the view, but
    // its fields still have their default values.
    instanceMap_.Add(instanceIdentifier, {});
    instanceRegistered_.Raise(instanceIdentifier);
    instanceHasRegistered_.Raise(instanceIdentifier);
  }
  // Values are stored and reported one at a time. If the page goes from 1 to 2 and the count from
  // 3 to 5, the page events come while the count is still 3. Reporting the same values again
  // raises nothing.
  if (const auto changed = UpdateInstance(instanceIdentifier, &Instance::page, page)) {
    instancePageChanged_.Raise(instanceIdentifier);
    instancePageHasChanged_.Raise(instanceIdentifier, *changed);
  }
  if (const auto changed = UpdateInstance(instanceIdentifier, &Instance::pageCount, pageCount)) {
    instancePageCountHasChanged_.Raise(instanceIdentifier, *changed);
  }
  if (const auto changed =
          UpdateInstance(instanceIdentifier, &Instance::priorityPage, priorityPage)) {
    instancePriorityPageHasChanged_.Raise(instanceIdentifier, *changed);
  }
}

std::optional<UiDataStorageNodeScrollViewPageSnap::Instance>
UiDataStorageNodeScrollViewPageSnap::UpdateInstance(const std::string& instanceIdentifier,
                                                    int Instance::*member, int value) {
  // Looks the view up anew for each value, because a listener of an earlier event may have
  // unregistered it. In that case no further changes are reported. The result is a copy, so it
  // stays valid whatever listeners do to the map.
  Instance* const instance = instanceMap_.Find(instanceIdentifier);
  if (instance == nullptr || instance->*member == value) {
    return std::nullopt;
  }
  instance->*member = value;
  return *instance;
}

void UiDataStorageNodeScrollViewPageSnap::UnregisterInstance(
    const std::string& instanceIdentifier) {
  // Raises no event. If the same ID is registered again later, it counts as a new view.
  instanceMap_.Remove(instanceIdentifier);
}

void UiDataStorageNodeScrollViewPageSnap::DraggedOverLimit(const std::string& instanceIdentifier,
                                                           const glm::vec2& overshoot, bool held) {
  instanceDraggedOverLimit_.Raise(instanceIdentifier, overshoot, held);
  instanceHasDraggedOverLimit_.Raise(instanceIdentifier, overshoot, held);
}

UiDataStorageNodeScrollViewPageSnap::Instance
UiDataStorageNodeScrollViewPageSnap::GetFirstInstance() const {
  // Returns a copy, or an Instance with default values if no view is registered, so callers can't
  // tell the two cases apart by an error.
  return instanceMap_.IsEmpty() ? Instance() : instanceMap_.begin()->second;
}

}  // namespace Brumbold::Ui
