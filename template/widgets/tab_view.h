#pragma once

#include <glm/vec2.hpp>
#include <vector>

#include "engine/base/event.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/rect_transform.h"
#include "template/widgets/badge.h"

namespace Template {

// A row of tabs with a common background. The current tab is drawn above the background. All others
// are drawn below it, slightly offset. The whole bar can slide away.
class TabView final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<TabView>& type);

  int GetCount() const { return static_cast<int>(tabList_.size()); }
  // The number of visible tabs. SetEnabledCount shows the first `count` tabs and hides the others.
  int GetEnabledCount() const;
  void SetEnabledCount(int count);

  // noTab if no tab is selected. SetCurrent treats every invalid index as noTab.
  static constexpr int noTab = -1;
  int GetCurrent() const { return current_; }
  void SetCurrent(int index);
  engine::Event<int>& CurrentHasChanged() { return currentHasChanged_; }

  bool IsMinimised() const { return minimised_; }
  void SetMinimised(bool minimised);

  // Does nothing if the tab has no badge.
  void SetBadgeCount(int tabIndex, int count);

  void OnCreated() override;
  void OnStart() override;

 private:
  struct Tab {
    engine::Ref<engine::RectTransform> transform;
    glm::vec2 activePosition{0};
    engine::Ref<Badge> badge;
  };

  int FindActiveTab() const;
  glm::vec2 GetTabPosition(int tab) const;
  void MoveToLast(const engine::Ref<engine::RectTransform>& transform) const;
  engine::Ref<engine::RectTransform> GetBar() const;

  engine::Ref<engine::RectTransform> background_;
  std::vector<engine::Ref<engine::RectTransform>> tabs_;
  glm::vec2 inactiveOffset_{0};
  glm::vec2 minimisedOffset_{0};

  std::vector<Tab> tabList_;
  std::vector<engine::Subscription> presses_;
  // The bar's position while it is not minimised.
  glm::vec2 position_{0};
  // The highest sibling index among the background and the tabs. The object that has it is drawn in
  // front of the others.
  std::size_t highestSiblingIndex_ = 0;
  int current_ = noTab;
  bool minimised_ = false;
  engine::EventSource<int> currentHasChanged_;
};

}  // namespace Template
