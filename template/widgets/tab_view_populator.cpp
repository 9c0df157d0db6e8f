/*
 * Connects a tab view with its data node in both directions. Refresh pushes the node's values into
 * the view, and the view's change event reports the selected tab back through RegisterInstance.
 * The node stores that tab per identifier and, if trackChanges is on, copies it to `current`.
 * Setup must succeed before Refresh, which uses both references unchecked.
 */
#include "template/widgets/tab_view_populator.h"

#include <algorithm>

#include "engine/type/type_builder.h"

namespace Template {

void UiDataStorageNodeTabView::Describe(engine::TypeBuilder<UiDataStorageNodeTabView>& type) {
  type.Base<Brumbold::Ui::UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeTabView, current, count, minimised, trackChanges);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeTabView);

void UiDataStorageNodeTabView::RegisterInstance(const std::string& instanceIdentifier, int value) {
  if (instanceIdentifier.empty()) {
    return;
  }
  if (std::ranges::find(instances_, instanceIdentifier, &Instance::first) == instances_.end()) {
    // Until the value is set below, no tab is selected.
    instances_.emplace_back(instanceIdentifier, -1);
    instanceHasRegistered_.Raise(instanceIdentifier);
  }
  // Search again, because a listener may have registered or unregistered tab views.
  const auto instance = std::ranges::find(instances_, instanceIdentifier, &Instance::first);
  if (instance == instances_.end() || instance->second == value) {
    return;
  }
  // Store the value before raising the event, so that listeners read the new tab and a repeated
  // call with the same value ends at the check above. Registering a new view with 2 raises both
  // events, but with -1 only the first.
  instance->second = value;
  if (trackChanges) {
    // With several views on one node, `current` holds the tab of the view that changed last.
    current.SetValue(value);
  }
  instanceCurrentHasChanged_.Raise(instanceIdentifier);
}

void UiDataStorageNodeTabView::UnregisterInstance(const std::string& instanceIdentifier) {
  std::erase_if(instances_,
                [&](const Instance& instance) { return instance.first == instanceIdentifier; });
}

int UiDataStorageNodeTabView::GetInstanceCurrent(const std::string& instanceIdentifier) const {
  for (const auto& [name, value] : instances_) {
    if (name == instanceIdentifier) {
      return value;
    }
  }
  throw engine::KeyNotFoundError("There is no tab view \"" + instanceIdentifier + "\".");
}

const UiDataStorageNodeTabView::Instance& UiDataStorageNodeTabView::GetFirstInstance() const {
  if (instances_.empty()) {
    throw engine::KeyNotFoundError("There is no tab view.");
  }
  return instances_.front();
}

int UiDataStorageNodeTabView::GetBadgeCount(int index) const {
  const auto found = badgeCountMap_.find(index);
  return found != badgeCountMap_.end() ? found->second : 0;
}

void UiTabViewPopulator::Describe(engine::TypeBuilder<UiTabViewPopulator>& type) {
  type.Base<Brumbold::Ui::BoundPopulator<UiDataStorageNodeTabView>>();
  type.Member("tabViewData", &UiTabViewPopulator::node_);
  ENGINE_MEMBERS(UiTabViewPopulator, tabView_, id_);
}
ENGINE_REGISTER_TYPE(UiTabViewPopulator);

bool UiTabViewPopulator::Setup() {
  if (!node_ || !tabView_) {
    return false;
  }
  current_ = IntegerValue(node_, node_->current, tabView_->GetCurrent());
  count_ = IntegerValue(node_, node_->count, tabView_->GetEnabledCount());
  minimised_ = BooleanValue(node_, node_->minimised, tabView_->IsMinimised());
  currentHasChanged_ = tabView_->CurrentHasChanged().Subscribe([this](int value) {
    if (node_) {
      node_->RegisterInstance(id_, value);
    }
  });
  return true;
}

void UiTabViewPopulator::Refresh() {
  // Leave before the values are remembered, so that they are still applied by a later refresh once
  // the view has tabs.
  if (tabView_->GetCount() == 0) {
    return;
  }
  // Compare with the last value pushed, not with the view's own tab. If the data says 0 and the
  // player selects 2 while trackChanges is off, the next refresh leaves 2 selected.
  if (const int current = current_.GetValue(); current != currentValue_) {
    currentValue_ = current;
    tabView_->SetCurrent(current);
  }
  if (const int count = count_.GetValue(); count != countValue_) {
    countValue_ = count;
    tabView_->SetEnabledCount(count);
  }
  // This needs no remembered value, because SetMinimised ignores an unchanged state.
  tabView_->SetMinimised(minimised_.GetValue());
  // Ask the tab view for its current tab. If trackChanges is off, `current_` stays the same when
  // the player selects another tab.
  node_->RegisterInstance(id_, tabView_->GetCurrent());
  // Tabs without an entry get 0.
  for (int index = 0; index < tabView_->GetCount(); ++index) {
    tabView_->SetBadgeCount(index, node_->GetBadgeCount(index));
  }
}

void UiTabViewPopulator::Shutdown() {
  // End the subscription first, so that a later tab change can't register the view again.
  currentHasChanged_.End();
  if (node_) {
    node_->UnregisterInstance(id_);
  }
}

}  // namespace Template
