#pragma once

#include <array>
#include <glm/vec2.hpp>

#include "engine/maths/geometry.h"
#include "engine/scene/transform.h"
#include "engine/type/enumeration.h"

namespace engine {

// Also the index of the axis within a vector.
enum class LayoutAxis { Horizontal = 0, Vertical = 1 };
ENGINE_ENUMERATION(LayoutAxis, Horizontal, Vertical);

enum class RectangleEdge { Left = 0, Right = 1, Top = 2, Bottom = 3 };
ENGINE_ENUMERATION(RectangleEdge, Left, Right, Top, Bottom);

// The place and size of an element of the user interface, measured from its parent's rectangle: the
// anchors are two points of that rectangle, and the element's edges keep their distance from them
// when the parent changes its size. Below a plain transform the parent's rectangle is a point.
//
// The local position is that of the pivot, and follows from all this at once. In authored data
// "position" is the anchored position with the depth behind it.
class RectTransform final : public Transform {
 public:
  static void Describe(TypeBuilder<RectTransform>& type);

  // From (0, 0), the parent's lower left corner, to (1, 1).
  const glm::vec2& GetAnchorMin() const { return anchorMin_; }
  void SetAnchorMin(const glm::vec2& anchor);
  const glm::vec2& GetAnchorMax() const { return anchorMax_; }
  void SetAnchorMax(const glm::vec2& anchor);
  // The same within the element's own rectangle.
  const glm::vec2& GetPivot() const { return pivot_; }
  void SetPivot(const glm::vec2& pivot);

  // From the pivot's place between the anchors to the pivot.
  const glm::vec2& GetAnchoredPosition() const { return anchoredPosition_; }
  void SetAnchoredPosition(const glm::vec2& position);
  // By how much the element is larger than the distance between its anchors.
  const glm::vec2& GetSizeDelta() const { return sizeDelta_; }
  void SetSizeDelta(const glm::vec2& sizeDelta);

  // From the lower anchor to the lower left corner, and from the upper anchor to the upper right
  // one. Setting one leaves the other corner where it is.
  glm::vec2 GetOffsetMin() const { return anchoredPosition_ - sizeDelta_ * pivot_; }
  void SetOffsetMin(const glm::vec2& offset);
  glm::vec2 GetOffsetMax() const { return GetOffsetMin() + sizeDelta_; }
  void SetOffsetMax(const glm::vec2& offset);

  // Ties the element to one edge of its parent on the axis across that edge: its anchors go there,
  // and its size stays the same however the parent changes.
  void SetInsetAndSizeFromParentEdge(RectangleEdge edge, float inset, float size);
  // The size that the element has then with its present anchors.
  void SetSize(LayoutAxis axis, float size);

  // In the element's own space, around the pivot.
  const Rectangle& GetRectangle() const { return rectangle_; }
  // What the anchors refer to; empty below a plain transform.
  Rectangle GetParentRectangle() const;
  // Lower left, upper left, upper right, lower right.
  std::array<glm::vec3, 4> GetWorldCorners() const;

  void SetLocalPosition(const glm::vec3& position) override;

  // A group above has one element more or less to place, whatever else is on the object.
  void OnEnabled() override;
  void OnDisabled() override;
  // The canvases above draw in another order then.
  void OnChildrenChanged() override;

 protected:
  void Arrange() override;

 private:
  // Where the pivot would be without an anchored position.
  glm::vec2 GetAnchorPoint(const Rectangle& parent) const;
  // Changes one of the members, and what follows from it.
  void Set(glm::vec2& member, const glm::vec2& value);
  void SetOffsets(const glm::vec2& min, const glm::vec2& max);

  glm::vec2 anchorMin_{0.5f};
  glm::vec2 anchorMax_{0.5f};
  glm::vec2 pivot_{0.5f};
  glm::vec2 anchoredPosition_{0};
  glm::vec2 sizeDelta_{0};
  // Follows from the rest.
  Rectangle rectangle_;
};

}  // namespace engine
