#pragma once

#include <cstdint>
#include <glm/vec3.hpp>
#include <optional>
#include <vector>

#include "engine/ui/controls/scroll_view.h"
#include "framework/kernel/debug_log_type.h"

namespace Brumbold::Ui {

// The scroll view of the framework's panels. It tells of its drags and of changes of the content,
// can be locked, and rests content that fits in the middle.
class ScrollRect : public engine::ScrollView, public IDebugLogType {
 public:
  static void Describe(engine::TypeBuilder<ScrollRect>& type);

  // The side at which the content starts, on the axes on which it is larger than the viewport.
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

  // While it is off the player cannot drag; a drag that is under way ends.
  bool IsInteractable() const { return !interactionDisabled_; }
  void SetInteractable(bool interactable);
  bool IsDragging() const { return dragging_; }

  // In viewports per second.
  glm::vec2 GetScaledVelocity() const;
  // The element in the viewport's space.
  engine::Rectangle GetContentRectangle(const engine::RectTransform& element) const;

  // For the start of every drag that is not locked out.
  engine::Event<>& StartedScrolling() { return startedScrolling_; }
  // With the content's size, when that or the set of the content's children is another one.
  engine::Event<const glm::vec3&>& ContentSizeHasChanged() { return contentSizeHasChanged_; }
  engine::Event<bool>& DraggingChanged() { return draggingChanged_; }
  // With how far the content is pulled beyond its range, in normalised positions, with its
  // velocity, and whether the finger still holds it.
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
  // Whether the content has other children than at the last call.
  bool HasOtherChildren();
  // Its place and pivot, and the axes on which it scrolls.
  void AdaptContent();

  AdaptiveMode adaptiveMode_ = AdaptiveMode::None;
  bool originalHorizontal_ = true;
  bool originalVertical_ = true;
  bool interactionDisabled_ = false;
  bool dragging_ = false;
  std::optional<glm::vec2> draggedOverLimit_;
  glm::vec3 currentContentSize_{0};
  // Sorted instance ids; the two are swapped so that a check allocates nothing.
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
