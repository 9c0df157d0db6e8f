#pragma once

#include <array>
#include <glm/vec2.hpp>

#include "engine/maths/geometry.h"
#include "engine/scene/transform.h"
#include "engine/type/enumeration.h"

namespace engine {

// The values are also the indices of the axes in a vector.
enum class LayoutAxis { Horizontal = 0, Vertical = 1 };
ENGINE_ENUMERATION(LayoutAxis, Horizontal, Vertical);

enum class RectangleEdge { Left = 0, Right = 1, Top = 2, Bottom = 3 };
ENGINE_ENUMERATION(RectangleEdge, Left, Right, Top, Bottom);

// The place and size of a user-interface element, relative to its parent's rectangle. The anchors
// are two points of that rectangle. When the parent is resized, the element's edges keep their
// distance from the anchors.
class RectTransform final : public Transform {
 public:
  // In scenes and templates, "position" contains the anchored position and the local z coordinate.
  // In animation clips, it is the local position, which is measured from the parent's pivot.
  static void Describe(TypeBuilder<RectTransform>& type);

  // The anchors, as fractions of the parent's size, measured from the parent's lower left corner.
  const glm::vec2& GetAnchorMin() const { return anchorMin_; }
  void SetAnchorMin(const glm::vec2& anchor);
  const glm::vec2& GetAnchorMax() const { return anchorMax_; }
  void SetAnchorMax(const glm::vec2& anchor);
  // The element's reference point, as a fraction of its size, measured from its lower left corner.
  const glm::vec2& GetPivot() const { return pivot_; }
  void SetPivot(const glm::vec2& pivot);

  // The position of the pivot, relative to a point between the anchors: AnchorMin for a pivot of 0,
  // the middle for 0.5, and AnchorMax for 1.
  const glm::vec2& GetAnchoredPosition() const { return anchoredPosition_; }
  void SetAnchoredPosition(const glm::vec2& position);
  // By how much the element is larger than the distance between its anchors.
  const glm::vec2& GetSizeDelta() const { return sizeDelta_; }
  void SetSizeDelta(const glm::vec2& sizeDelta);

  // The position of the lower left corner, relative to AnchorMin. Setting it does not move the
  // upper right corner.
  glm::vec2 GetOffsetMin() const { return anchoredPosition_ - sizeDelta_ * pivot_; }
  void SetOffsetMin(const glm::vec2& offset);
  // The position of the upper right corner, relative to AnchorMax.
  glm::vec2 GetOffsetMax() const { return GetOffsetMin() + sizeDelta_; }
  void SetOffsetMax(const glm::vec2& offset);

  // Attaches the element to one edge of its parent, at this distance and with a fixed size. The
  // left and right edges only affect the horizontal axis, the others only the vertical one.
  void SetInsetAndSizeFromParentEdge(RectangleEdge edge, float inset, float size);
  // Sets the element's size on one axis without changing its anchors.
  void SetSize(LayoutAxis axis, float size);

  // The element's rectangle in its own space, in which the pivot is at (0, 0).
  const Rectangle& GetRectangle() const { return rectangle_; }
  // The rectangle that the anchors refer to. Empty if the parent is a plain Transform.
  Rectangle GetParentRectangle() const;
  // Returns the corners in the order lower left, upper left, upper right, lower right.
  std::array<glm::vec3, 4> GetWorldCorners() const;

  // Sets the position of the pivot in the parent's space.
  void SetLocalPosition(const glm::vec3& position) override;

  // These mark the layout dirty, because the layout group above has one element more or less to
  // place.
  void OnEnabled() override;
  void OnDisabled() override;
  // Makes the canvases that contain this object rebuild their drawing lists, because graphics are
  // drawn in the order of the children.
  void OnChildrenChanged() override;

 protected:
  void Arrange() override;

 private:
  // Returns where the pivot would be if the anchored position were 0.
  glm::vec2 GetAnchorPoint(const Rectangle& parent) const;
  // Changes one of the members and updates what depends on it.
  void Set(glm::vec2& member, const glm::vec2& value);
  void SetOffsets(const glm::vec2& min, const glm::vec2& max);

  glm::vec2 anchorMin_{0.5f};
  glm::vec2 anchorMax_{0.5f};
  glm::vec2 pivot_{0.5f};
  glm::vec2 anchoredPosition_{0};
  glm::vec2 sizeDelta_{0};
  // Calculated from the other members.
  Rectangle rectangle_;
};

}  // namespace engine
