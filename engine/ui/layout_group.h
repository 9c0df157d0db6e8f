#pragma once

#include <glm/vec2.hpp>

#include "engine/scene/component.h"
#include "engine/type/enumeration.h"

namespace engine {

struct Padding {
  static void Describe(TypeBuilder<Padding>& type);

  int left = 0;
  int right = 0;
  int top = 0;
  int bottom = 0;
};

// Arranges the elements below its object. A rebuild of the layout takes four passes, in this order:
// the groups work out what their children need, children first, and then place these, parents
// first; both for the horizontal axis before the vertical one.
class LayoutGroup : public Component {
 public:
  static void Describe(TypeBuilder<LayoutGroup>& type);

  virtual void CalculateHorizontalInput() {}
  virtual void SetHorizontalLayout() {}
  virtual void CalculateVerticalInput() {}
  virtual void SetVerticalLayout() {}

  Padding padding;
};

// Brings the layout of all active groups up to date at once.
void RebuildLayouts();

enum class LayoutAxis { Horizontal, Vertical };
ENGINE_ENUMERATION(LayoutAxis, Horizontal, Vertical);

// The measures of a grid of equal cells.
class GridLayoutGroup : public LayoutGroup {
 public:
  static void Describe(TypeBuilder<GridLayoutGroup>& type);

  // The cells fill up lines along this axis.
  LayoutAxis startAxis = LayoutAxis::Horizontal;
  // How many columns or rows there are.
  int constraintCount = 2;
  glm::vec2 cellSize{100};
  glm::vec2 spacing{0};
};

}  // namespace engine
