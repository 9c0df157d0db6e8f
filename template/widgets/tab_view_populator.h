#pragma once

#include <map>
#include <string>
#include <utility>
#include <vector>

#include "framework/ui/binding/bound_populator.h"
#include "template/widgets/tab_view.h"

namespace Template {

// The UI data of one or more tab views: the current tab, the number of tabs, and whether the tabs
// are minimised. Also records the current tab of each view that has an identifier.
class UiDataStorageNodeTabView final : public Brumbold::Ui::UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeTabView>& type);

  // The identifier of a tab view, and its current tab.
  using Instance = std::pair<std::string, int>;

  // UiTabViewPopulator calls these functions for its tab view. They ignore views without an
  // identifier.
  void RegisterInstance(const std::string& instanceIdentifier, int value);
  void UnregisterInstance(const std::string& instanceIdentifier);

  engine::Event<const std::string&>& InstanceHasRegistered() { return instanceHasRegistered_; }
  engine::Event<const std::string&>& InstanceCurrentHasChanged() {
    return instanceCurrentHasChanged_;
  }
  // These functions throw KeyNotFoundError if no tab view is registered, or none with the given
  // identifier.
  int GetInstanceCurrent(const std::string& instanceIdentifier) const;
  const Instance& GetFirstInstance() const;
  int GetFirstInstanceCurrent() const { return GetFirstInstance().second; }

  void SetBadgeCount(int index, int badgeCount) { badgeCountMap_[index] = badgeCount; }
  int GetBadgeCount(int index) const;

  IntegerValue current;
  IntegerValue count;
  BooleanValue minimised;
  // Whether `current` changes when the player selects a tab.
  bool trackChanges = true;

 private:
  std::map<int, int> badgeCountMap_;
  // The registered tab views, in the order in which they registered.
  std::vector<Instance> instances_;
  engine::EventSource<const std::string&> instanceHasRegistered_;
  engine::EventSource<const std::string&> instanceCurrentHasChanged_;
};

class UiTabViewPopulator final : public Brumbold::Ui::BoundPopulator<UiDataStorageNodeTabView> {
 public:
  static void Describe(engine::TypeBuilder<UiTabViewPopulator>& type);

 protected:
  bool Setup() override;
  void Refresh() override;
  void Shutdown() override;

 private:
  engine::Ref<TabView> tabView_;
  std::string id_;
  IntegerValue current_;
  IntegerValue count_;
  BooleanValue minimised_;
  // The values that tabView_ received last.
  int currentValue_ = -1;
  int countValue_ = -1;
  engine::Subscription currentHasChanged_;
};

}  // namespace Template
