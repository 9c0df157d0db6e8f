#pragma once

#include <cstdint>
#include <glm/vec3.hpp>
#include <optional>
#include <vector>

#include "engine/ui/controls/scroll_view.h"
#include "framework/kernel/debug_log_type.h"

namespace Brumbold::Ui {

// The scroll view of the framework's panels. It reports drags and changes of the content, can be
// locked, and can centre content that fits the viewport.
class ScrollRect : public engine::ScrollView, public IDebugLogType {
 public:
  static void Describe(engine::TypeBuilder<ScrollRect>& type);

  // The side of the content that is shown first if the content is larger than the viewport. Content
  // that fits the viewport is centred.
  enum class AdaptiveMode {
    None = 0,
    TopLeft = 1,
    TopCentre = 2,
    TopRight = 3,
    MiddleLeft = 4,
    MiddleRight = 5,
    BottomLeft = 6,
    BottomCentre = 7,
    BottomRight = 8
  };

  // The player cannot drag a view that is not interactable. SetInteractable(false) also ends a drag
  // that is in progress.
  bool IsInteractable() const { return !interactionDisabled_; }
  void SetInteractable(bool interactable);
  bool IsDragging() const { return dragging_; }

  // In viewport widths and heights per second.
  glm::vec2 GetScaledVelocity() const;
  // Returns the element's rectangle in the viewport's local space.
  engine::Rectangle GetContentRectangle(const engine::RectTransform& element) const;

  // Raised when a drag starts, unless the view is not interactable.
  engine::Event<>& StartedScrolling() { return startedScrolling_; }
  // Raised when the content's size or its children have changed. The argument is the content's
  // size.
  engine::Event<const glm::vec3&>& ContentSizeHasChanged() { return contentSizeHasChanged_; }
  engine::Event<bool>& DraggingChanged() { return draggingChanged_; }
  // Raised while the content is dragged beyond its limits, and when such a drag ends. Arguments:
  //
  // - the distance beyond the limits, as a fraction of the scroll range
  // - the velocity
  // - whether the drag is still going on
  using OverLimitEvent = engine::Event<const glm::vec2&, const glm::vec2&, bool>;
  OverLimitEvent& DraggingOverLimit() { return draggingOverLimit_; }

  void OnCreated() override;
  void OnDisabled() override;
  void OnLateFrame() override;
  void OnBeginDrag(engine::PointerEventData& data) override;
  void OnDrag(engine::PointerEventData& data) override;
  void OnEndDrag(engine::PointerEventData& data) override;

 private:
  void SetDragging(bool dragging);
  // Returns whether the content's children have changed since the last call.
  bool AcquireChildrenChanged();
  // Updates the content's position and pivot, and the axes on which it scrolls.
  void AdaptContent();

  AdaptiveMode adaptiveMode_ = AdaptiveMode::None;
  bool originalHorizontal_ = true;
  bool originalVertical_ = true;
  bool interactionDisabled_ = false;
  bool dragging_ = false;
  std::optional<glm::vec2> draggedOverLimit_;
  glm::vec3 currentContentSize_{0};
  // The sorted instance IDs of the content's children, from the last call of AcquireChildrenChanged
  // and the one before it.
  std::vector<std::int32_t> contentSet_;
  std::vector<std::int32_t> previousContentSet_;
  engine::EventSource<> startedScrolling_;
  engine::EventSource<const glm::vec3&> contentSizeHasChanged_;
  engine::EventSource<bool> draggingChanged_;
  engine::EventSource<const glm::vec2&, const glm::vec2&, bool> draggingOverLimit_;
};

ENGINE_ENUMERATION(ScrollRect::AdaptiveMode, None, TopLeft, TopCentre, TopRight, MiddleLeft,
                   MiddleRight, BottomLeft, BottomCentre, BottomRight);

}  // namespace Brumbold::Ui
