#pragma once

#include "engine/base/event.h"
#include "engine/maths/geometry.h"
#include "engine/scene/component.h"
#include "engine/type/enumeration.h"
#include "engine/ui/pointer/pointer_event.h"
#include "engine/ui/rect_transform.h"

namespace engine {

class Scrollbar;

// What happens when the content is moved beyond its end.
enum class ScrollMovement { Unrestricted = 0, Elastic = 1, Clamped = 2 };
ENGINE_ENUMERATION(ScrollMovement, Unrestricted, Elastic, Clamped);

// Lets the player scroll content by dragging or flinging it, with the mouse wheel, or with
// scrollbars. The content is a descendant of the viewport, which usually clips it with a RectMask.
class ScrollView : public Component,
                   public IInitializePotentialDragHandler,
                   public IBeginDragHandler,
                   public IDragHandler,
                   public IEndDragHandler,
                   public IScrollHandler {
 public:
  static void Describe(TypeBuilder<ScrollView>& type);

  const Ref<RectTransform>& GetContent() const { return content_; }
  void SetContent(const Ref<RectTransform>& content) { content_ = content; }
  // Returns the viewport that is set in the scene or prefab, or the view's own element if none is
  // set.
  Ref<RectTransform> GetViewport() const;

  bool IsHorizontal() const { return horizontal_; }
  void SetHorizontal(bool horizontal) { horizontal_ = horizontal; }
  bool IsVertical() const { return vertical_; }
  void SetVertical(bool vertical) { vertical_ = vertical; }

  // The content's velocity in units per second.
  const glm::vec2& GetVelocity() const { return velocity_; }
  void SetVelocity(const glm::vec2& velocity) { velocity_ = velocity; }

  // The content's rectangle in the viewport's space. If the content is smaller than the viewport,
  // the rectangle is enlarged to the viewport's size.
  Rectangle GetContentBounds() const;

  // The scroll position, from (0, 0) at the lower left end of the content to (1, 1) at the upper
  // right end. It is outside this range while the content is pulled too far. 0 on an axis that
  // needn't scroll.
  glm::vec2 GetNormalisedPosition() const;
  // Jumps to this position on both axes and stops any movement.
  void SetNormalisedPosition(const glm::vec2& position);

  // An override must call the base class's method.
  void OnEnabled() override;
  void OnDisabled() override;
  void OnLateFrame() override;
  void OnInitializePotentialDrag(PointerEventData& data) override;
  void OnBeginDrag(PointerEventData& data) override;
  void OnDrag(PointerEventData& data) override;
  void OnEndDrag(PointerEventData& data) override;
  void OnScroll(PointerEventData& data) override;

 protected:
  // Whether the content is larger than the viewport on this axis.
  bool IsHorizontalScrollingNeeded() const { return IsScrollingNeeded(0); }
  bool IsVerticalScrollingNeeded() const { return IsScrollingNeeded(1); }

  // Whether a finger is dragging the content.
  bool IsHeld() const { return isDragging_; }
  // Call this in an override of OnEndDrag that does not call ScrollView::OnEndDrag. Otherwise,
  // content that was pulled beyond its end does not move back.
  void StopDragging() { isDragging_ = false; }

 private:
  bool IsScrollingNeeded(int axis) const;
  bool CanScrollAlong(int axis) const { return axis == 0 ? horizontal_ : vertical_; }
  // Scrolls one axis to a position from 0 to 1, and leaves the other axis as it is.
  void ScrollAlong(int axis, float normalisedPosition);
  // Moves the content, except along an axis on which the view can't scroll.
  void SetContentPosition(const glm::vec2& position);
  // Returns how to move the content back after it has moved by `moved`, so that no part of the
  // viewport is empty. Returns 0 if no correction is needed.
  glm::vec2 GetOverscrollCorrection(const glm::vec2& moved) const;
  void MoveFreely(float seconds);
  void UpdateScrollbars() const;

  Ref<RectTransform> content_;
  Ref<RectTransform> viewport_;
  bool horizontal_ = true;
  bool vertical_ = true;
  ScrollMovement movement_ = ScrollMovement::Elastic;
  // Roughly how many seconds content takes to move back after it was pulled too far.
  float elasticity_ = 0.1f;
  bool inertia_ = true;
  // The fraction of its velocity that the content keeps after moving freely for one second.
  float decelerationRate_ = 0.135f;
  // How far the content moves for each step of the mouse wheel, in units.
  float scrollSensitivity_ = 120;
  Ref<Scrollbar> horizontalScrollbar_;
  Ref<Scrollbar> verticalScrollbar_;

  bool isDragging_ = false;
  // The content follows the finger that began to drag last.
  int draggingPointer_ = 0;
  // Whether the content was dragged in this frame, even if the finger has been lifted since.
  bool wasDraggedInFrame_ = false;
  glm::vec2 dragStart_{0};
  glm::vec2 contentStart_{0};
  glm::vec2 velocity_{0};
  glm::vec2 previousPosition_{0};
  Rectangle previousContent_;
  Rectangle previousView_;
  Subscription horizontalBarMoved_;
  Subscription verticalBarMoved_;
};

}  // namespace engine
