#pragma once

#include <vector>

#include "framework/kernel/engine_behaviour.h"
#include "framework/ui/scrolling/scroll_rect.h"

namespace Brumbold::Ui {

class ScrollViewPagePriority;

// Makes a scroll view stop at whole pages, which are the active children of its content. A quick
// flick moves to the next or previous page.
class ScrollViewPageSnap final : public EngineBehaviour {
 public:
  static void Describe(engine::TypeBuilder<ScrollViewPageSnap>& type);

  int GetPageCount() const { return static_cast<int>(pageList_.size()); }
  // Returns a valid index, or 0 if there are no pages.
  int GetActivePage() const;
  // Scrolls to the page. If there is no such page yet, scrolls to it once it has been added. Does
  // nothing while the player drags the view.
  void SetActivePage(int page);
  // Returns the page with the highest priority, or page 0 if no page has a priority above 0. If
  // several pages have the same priority, returns the first one.
  int GetPriorityPage() const;

  bool IsInteractable() const { return scrollRect_->IsInteractable(); }
  void SetInteractable(bool interactable) { scrollRect_->SetInteractable(interactable); }

  // Raised while the player drags the content beyond its limits; see ScrollRect::DraggingOverLimit.
  ScrollRect::OverLimitEvent& DraggingOverLimit() { return draggingOverLimit_; }

  // `cancelled` is set when a drag interrupts the movement to a page, `finished` when the page is
  // reached. This class never resets them, so the code that reads them must do so.
  bool cancelled = false;
  bool finished = false;

  void OnCreated() override;
  void OnEnabled() override;
  void OnDestroyed() override;
  void OnLateFrame() override;
  Execution::UpdateState OnUpdate() override;

 private:
  struct Page {
    explicit Page(const engine::Ref<engine::RectTransform>& transform);
    int GetPriority() const;

    engine::Ref<engine::RectTransform> transform;
    engine::Ref<ScrollViewPagePriority> pagePriority;
  };

  void StartMoving();
  void RefreshPages();
  void OnDraggingChanged(bool dragging);
  void UpdatePageList();
  int GetClosestPage() const;
  // Returns the page to move to after a drag: the page that is most visible or, after a quick
  // flick, the one before or after it.
  int GetTargetPage() const;

  engine::Ref<ScrollRect> scrollRect_;
  engine::Ref<engine::RectTransform> content_;
  // The fraction of the distance to the page that is left after one second. Higher values make the
  // movement slower.
  float smoothing_ = 0.01f;
  // In viewport widths or heights per second. If the player flicks faster than this, the view moves
  // to the next or previous page.
  float jogVelocityThreshold_ = 0.5f;
  std::vector<Page> pageList_;
  int targetPage_ = 0;
  // The viewport's size in the last frame. After a resize, the view must scroll to the page again.
  glm::vec2 viewSize_{0};
  bool refreshPages_ = false;
  engine::Subscription contentSizeSubscription_;
  engine::Subscription draggingSubscription_;
  engine::Subscription overLimitSubscription_;
  engine::EventSource<const glm::vec2&, const glm::vec2&, bool> draggingOverLimit_;
};

}  // namespace Brumbold::Ui
