#pragma once

#include "engine/base/event.h"
#include "engine/maths/geometry.h"
#include "engine/scene/component.h"
#include "engine/type/enumeration.h"
#include "engine/ui/pointer/pointer_event.h"
#include "engine/ui/rect_transform.h"

namespace engine {

class Scrollbar;

// What happens at the end of the content.
enum class ScrollMovement { Unrestricted = 0, Elastic = 1, Clamped = 2 };
ENGINE_ENUMERATION(ScrollMovement, Unrestricted, Elastic, Clamped);

// Lets the player move the content behind a window by dragging, with a fling at the end, by the
// wheel and by scrollbars. The content lies below the viewport; that usually has a RectMask.
// Content that handles the wheel itself, as a carousel does, gets it wherever the pointer is in the
// view.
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
  // The view's own element unless another one was named.
  Ref<RectTransform> GetViewport() const;

  bool IsHorizontal() const { return horizontal_; }
  void SetHorizontal(bool horizontal) { horizontal_ = horizontal; }
  bool IsVertical() const { return vertical_; }
  void SetVertical(bool vertical) { vertical_ = vertical; }

  // Of the content, in units per second.
  const glm::vec2& GetVelocity() const { return velocity_; }
  void SetVelocity(const glm::vec2& velocity) { velocity_ = velocity; }

  // The content in the viewport's space. An axis on which it is smaller than the viewport counts as
  // filled.
  Rectangle GetContentBounds() const;

  // From 0 at the left and lower end to 1; beyond while the content is pulled too far. Content that
  // fits is at 0.
  glm::vec2 GetNormalisedPosition() const;
  // At once, and on both axes. It ends the movement.
  void SetNormalisedPosition(const glm::vec2& position);

  // A derived class calls these from its own hooks and handlers of the same name.
  void OnEnabled() override;
  void OnDisabled() override;
  void OnLateFrame() override;
  void OnInitializePotentialDrag(PointerEventData& data) override;
  void OnBeginDrag(PointerEventData& data) override;
  void OnDrag(PointerEventData& data) override;
  void OnEndDrag(PointerEventData& data) override;
  void OnScroll(PointerEventData& data) override;

 protected:
  // Whether the content is larger than the viewport.
  bool IsHorizontalScrollingNeeded() const { return IsScrollingNeeded(0); }
  bool IsVerticalScrollingNeeded() const { return IsScrollingNeeded(1); }

  // For whoever keeps the end of a drag from the view: without it the content stays where it was
  // pulled to.
  void StopDragging() { isDragging_ = false; }

 private:
  bool IsScrollingNeeded(int axis) const;
  bool IsScrolledAlong(int axis) const { return axis == 0 ? horizontal_ : vertical_; }
  void SetContentPosition(const glm::vec2& position);
  // How far the content must move to cover the viewport again, once moved by the given way.
  glm::vec2 GetWayBack(const glm::vec2& moved) const;
  void MoveFreely(float seconds);
  void ShowScrollbars() const;

  Ref<RectTransform> content_;
  Ref<RectTransform> viewport_;
  bool horizontal_ = true;
  bool vertical_ = true;
  ScrollMovement movement_ = ScrollMovement::Elastic;
  // About how many seconds the way back takes.
  float elasticity_ = 0.1f;
  bool inertia_ = true;
  // The part of the velocity that is left after a second.
  float decelerationRate_ = 0.135f;
  // Units for each step of the wheel.
  float scrollSensitivity_ = 120;
  Ref<Scrollbar> horizontalScrollbar_;
  Ref<Scrollbar> verticalScrollbar_;

  bool isDragging_ = false;
  // In this frame, the one in which the finger is lifted included.
  bool isDragged_ = false;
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
