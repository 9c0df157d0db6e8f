#pragma once

#include <glm/vec2.hpp>
#include <optional>
#include <string>

#include "framework/ui/binding/bound_populator.h"
#include "framework/ui/binding/layout/scroll_view_nodes.h"
#include "framework/ui/scrolling/scroll_rect.h"
#include "framework/ui/scrolling/scroll_view_page_priority.h"
#include "framework/ui/scrolling/scroll_view_page_snap.h"

namespace Brumbold::Ui {

class UiScrollViewPopulator final : public BoundPopulator<UiDataStorageNodeScrollView> {
 public:
  static void Describe(engine::TypeBuilder<UiScrollViewPopulator>& type);

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  engine::Ref<ScrollRect> scrollRect_;
  BooleanValue interactable_;
  BooleanValue horizontal_;
  BooleanValue vertical_;
  FloatValue normalizedVerticalPosition_;
  // Whether the player has started to scroll. The next refresh reports this to the data node.
  bool hasStartedScrolling_ = false;
};

class UiScrollViewPageSnapPopulator final
    : public BoundPopulator<UiDataStorageNodeScrollViewPageSnap> {
 public:
  static void Describe(engine::TypeBuilder<UiScrollViewPageSnapPopulator>& type);

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  struct DragLimit {
    glm::vec2 limit;
    bool held;
  };

  void OnDraggingOverLimit(const glm::vec2& overshoot, const glm::vec2& velocity, bool held);

  engine::Ref<ScrollViewPageSnap> scrollViewPageSnap_;
  // Identifies this scroll view in the data node, which several scroll views may share.
  std::string id_;
  // The minimum speed, in canvas units per second, at which the player must pull the content beyond
  // its limits. Slower movements are not reported to the data node.
  glm::vec2 scrollLimitVelocity_{1};
  BooleanValue interactable_;
  IntegerValue targetPage_;
  // Whether the view has scrolled to the initial page that the data node specifies.
  bool activePageSet_ = false;
  std::optional<DragLimit> draggedOverLimit_;
};

class UiScrollViewPagePriorityPopulator final
    : public BoundPopulator<UiDataStorageNodeScrollViewPagePriority> {
 public:
  static void Describe(engine::TypeBuilder<UiScrollViewPagePriorityPopulator>& type);

 protected:
  bool UsesObservers() const override { return true; }
  bool Setup() override;
  void RegisterObservers() override;
  void Refresh() override;

 private:
  engine::Ref<ScrollViewPagePriority> scrollViewPagePriority_;
  IntegerValue priority_;
  IntegerValue modifier_;
};

}  // namespace Brumbold::Ui
