/*
 * Keeps an element's local position and rectangle in step with its anchors, pivot, anchored
 * position and size delta. The setters store a changed value and call Arrange, which derives both
 * results from the parent's rectangle and passes a changed rectangle on to the children.
 * SetLocalPosition works the other way round and derives the anchored position from the position
 * it is given.
 */
#include "engine/ui/rect_transform.h"

#include "engine/base/services.h"
#include "engine/scene/rectangle_changes.h"
#include "engine/scene/scene_object.h"
#include "engine/type/type_builder.h"
#include "engine/ui/canvas.h"
#include "engine/ui/ui_rebuilds.h"

namespace engine {

void RectTransform::Describe(TypeBuilder<RectTransform>& type) {
  type.Base<Transform>();
  // Use the setters, which recalculate the rectangle, so that data files may list these members in
  // any order.
  type.Property("anchorMin", &RectTransform::GetAnchorMin, &RectTransform::SetAnchorMin);
  type.Property("anchorMax", &RectTransform::GetAnchorMax, &RectTransform::SetAnchorMax);
  type.Property("pivot", &RectTransform::GetPivot, &RectTransform::SetPivot);
  type.Property("sizeDelta", &RectTransform::GetSizeDelta, &RectTransform::SetSizeDelta);
  type.Property(
      "position",
      [](const RectTransform& element) {
        return glm::vec3(element.anchoredPosition_, element.GetLocalPosition().z);
      },
      [](RectTransform& element, const glm::vec3& position) {
        // Only z has to survive from this call, because Arrange replaces x and y. The override
        // would take x and y for a local position and subtract the anchor point.
        element.Transform::SetLocalPosition(position);
        element.anchoredPosition_ = glm::vec2(position);
        element.Arrange();
      });
}
ENGINE_REGISTER_TYPE(RectTransform);

void RectTransform::SetAnchorMin(const glm::vec2& anchor) {
  Set(anchorMin_, anchor);
}

void RectTransform::SetAnchorMax(const glm::vec2& anchor) {
  Set(anchorMax_, anchor);
}

void RectTransform::SetPivot(const glm::vec2& pivot) {
  Set(pivot_, pivot);
}

void RectTransform::SetAnchoredPosition(const glm::vec2& position) {
  Set(anchoredPosition_, position);
}

void RectTransform::SetSizeDelta(const glm::vec2& sizeDelta) {
  Set(sizeDelta_, sizeDelta);
}

// `member` must refer to a field of this element, so that Arrange already sees the new value.
void RectTransform::Set(glm::vec2& member, const glm::vec2& value) {
  if (member != value) {
    member = value;
    Arrange();
  }
}

void RectTransform::SetOffsetMin(const glm::vec2& offset) {
  SetOffsets(offset, GetOffsetMax());
}

void RectTransform::SetOffsetMax(const glm::vec2& offset) {
  SetOffsets(GetOffsetMin(), offset);
}

void RectTransform::SetOffsets(const glm::vec2& min, const glm::vec2& max) {
  if (min != GetOffsetMin() || max != GetOffsetMax()) {
    sizeDelta_ = max - min;
    // Needs the new size delta. With a pivot of 0.5, offsets of 10 and -10 give a size delta of
    // -20 and an anchored position of 0.
    anchoredPosition_ = min + sizeDelta_ * pivot_;
    Arrange();
  }
}

void RectTransform::SetInsetAndSizeFromParentEdge(RectangleEdge edge, float inset, float size) {
  const int axis = edge == RectangleEdge::Left || edge == RectangleEdge::Right ? 0 : 1;
  // Whether the edge is at the end of its axis, where the coordinates are higher.
  const bool isEnd = edge == RectangleEdge::Right || edge == RectangleEdge::Top;
  // Both anchors go to the same edge, so the parent's size no longer affects the element's size on
  // this axis. For the right edge, an inset of 10, a size of 100 and a pivot of 0.5 give a
  // position of -60.
  const float anchor = isEnd ? 1.0f : 0.0f;
  // The pivot's distance from the edge, which is negative at the end of the axis.
  const float position = isEnd ? -inset - size * (1 - pivot_[axis]) : inset + size * pivot_[axis];
  if (anchorMin_[axis] != anchor || anchorMax_[axis] != anchor || sizeDelta_[axis] != size ||
      anchoredPosition_[axis] != position) {
    anchorMin_[axis] = anchor;
    anchorMax_[axis] = anchor;
    sizeDelta_[axis] = size;
    anchoredPosition_[axis] = position;
    Arrange();
  }
}

void RectTransform::SetSize(LayoutAxis axis, float size) {
  const int index = static_cast<int>(axis);
  // If the anchors are 200 apart, a size of 150 needs a size delta of -50. With separate anchors,
  // the size still changes when the parent is resized later.
  const float anchorDistance =
      (anchorMax_[index] - anchorMin_[index]) * GetParentRectangle().Size()[index];
  glm::vec2 sizeDelta = sizeDelta_;
  sizeDelta[index] = size - anchorDistance;
  SetSizeDelta(sizeDelta);
}

std::array<glm::vec3, 4> RectTransform::GetWorldCorners() const {
  // RectMask relies on the corners 0 and 2 being opposite each other.
  const glm::vec2 min = rectangle_.Min();
  const glm::vec2 max = rectangle_.Max();
  return {ToWorld({min.x, min.y, 0}), ToWorld({min.x, max.y, 0}), ToWorld({max.x, max.y, 0}),
          ToWorld({max.x, min.y, 0})};
}

void RectTransform::SetLocalPosition(const glm::vec3& position) {
  // The inverse of the calculation in Arrange, so a later Arrange keeps this position. The
  // rectangle doesn't depend on the position and stays valid.
  anchoredPosition_ = glm::vec2(position) - GetAnchorPoint(GetParentRectangle());
  Transform::SetLocalPosition(position);
}

void RectTransform::OnEnabled() {
  GetService<UiRebuilds>().MarkLayoutDirty(Ref<RectTransform>(this));
}

void RectTransform::OnDisabled() {
  GetService<UiRebuilds>().MarkLayoutDirty(Ref<RectTransform>(this));
}

void RectTransform::OnChildrenChanged() {
  Canvas::MarkItemsDirtyAbove(*GetSceneObject());
}

void RectTransform::Arrange() {
  const Rectangle parent = GetParentRectangle();
  const glm::vec3 position(GetAnchorPoint(parent) + anchoredPosition_, GetLocalPosition().z);
  if (position != GetLocalPosition()) {
    // The base class's method leaves the anchored position alone, which is the input here.
    Transform::SetLocalPosition(position);
  }

  // With anchors at 0 and 1, a parent 300 wide and a size delta of -20, the width is 280. A pivot
  // of 0.5 then puts the left edge at -140.
  const glm::vec2 size = sizeDelta_ + (anchorMax_ - anchorMin_) * parent.Size();
  const Rectangle rectangle{-pivot_.x * size.x, -pivot_.y * size.y, size.x, size.y};
  // A mere move stops here, because the children are placed relative to this rectangle.
  if (rectangle_ != rectangle) {
    // The components are notified at the end of the outermost scope, when all rectangles in the
    // tree are up to date.
    const RectangleChanges::Scope scope;
    // Must be stored before the children are arranged, because they read it through
    // GetParentRectangle.
    rectangle_ = rectangle;
    scope.Add(*GetSceneObject());
    ArrangeChildren();
  }
}

glm::vec2 RectTransform::GetAnchorPoint(const Rectangle& parent) const {
  // Anchors at 0.2 and 0.6 with a pivot of 0.5 give the fraction 0.4 of the parent's size.
  return parent.Min() + parent.Size() * glm::mix(anchorMin_, anchorMax_, pivot_);
}

Rectangle RectTransform::GetParentRectangle() const {
  const Transform* parent = FindParent();
  // The class is final, so this is the same as a dynamic_cast, but far faster.
  return parent != nullptr && &parent->GetType() == &TypeOf<RectTransform>()
             ? static_cast<const RectTransform*>(parent)->rectangle_
             : Rectangle();
}

}  // namespace engine
