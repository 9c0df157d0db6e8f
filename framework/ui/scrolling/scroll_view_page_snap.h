#pragma once

#include <vector>

#include "framework/kernel/engine_behaviour.h"
#include "framework/ui/scrolling/scroll_rect.h"

namespace Brumbold::Ui {

class ScrollViewPagePriority;

// Brings a scroll view to rest on whole pages, which are the active children of its content. A
// short fling turns one page.
class ScrollViewPageSnap final : public EngineBehaviour {
 public:
  static void Describe(engine::TypeBuilder<ScrollViewPageSnap>& type);

  int GetPageCount() const { return static_cast<int>(pageList_.size()); }
  // Held to the pages that there are; 0 without any.
  int GetActivePage() const;
  // Ignored during a drag. A page that is not there yet is kept for when it is.
  void SetActivePage(int page);
  // The first page with the highest priority above 0; else 0.
  int GetPriorityPage() const;

  bool IsInteractable() const { return scrollRect_->IsInteractable(); }
  void SetInteractable(bool interactable) { scrollRect_->SetInteractable(interactable); }

  // Those of the scroll view.
  ScrollRect::OverLimitEvent& DraggingOverLimit() { return draggingOverLimit_; }

  // Set when a drag interrupts the movement and when it arrives; whoever reads them clears them.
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
  // After a drag, by what is seen and by the fling.
  int GetTargetPage() const;

  engine::Ref<ScrollRect> scrollRect_;
  engine::Ref<engine::RectTransform> content_;
  // The part of the way that is left after a second.
  float smoothing_ = 0.01f;
  // In viewports per second; a faster release turns the page.
  float jogVelocityThreshold_ = 0.5f;
  std::vector<Page> pageList_;
  int targetPage_ = 0;
  // The page rests elsewhere when it is another one.
  glm::vec2 viewSize_{0};
  bool refreshPages_ = false;
  engine::Subscription contentSizeHasChanged_;
  engine::Subscription draggingChanged_;
  engine::Subscription overLimit_;
  engine::EventSource<const glm::vec2&, const glm::vec2&, bool> draggingOverLimit_;
};

}  // namespace Brumbold::Ui
