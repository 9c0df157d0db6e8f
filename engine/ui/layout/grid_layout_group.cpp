#include "engine/ui/layout/grid_layout_group.h"

#include <algorithm>
#include <cmath>

#include "engine/type/type_builder.h"

namespace engine {

namespace {

int DivideRoundingUp(int count, int divisor) {
  return (count + divisor - 1) / divisor;
}

}  // namespace

void GridLayoutGroup::Describe(TypeBuilder<GridLayoutGroup>& type) {
  type.Base<LayoutGroup>();
  AddMember(type, "cellSize", &GridLayoutGroup::cellSize_);
  AddMember(type, "spacing", &GridLayoutGroup::spacing_);
  AddMember(type, "startCorner", &GridLayoutGroup::startCorner_);
  AddMember(type, "startAxis", &GridLayoutGroup::startAxis_);
  AddMember(type, "constraint", &GridLayoutGroup::constraint_);
  type.Property("constraintCount", &GridLayoutGroup::GetConstraintCount,
                &GridLayoutGroup::SetConstraintCount);
}
ENGINE_REGISTER_TYPE(GridLayoutGroup);

void GridLayoutGroup::CalculateLayoutInputHorizontal() {
  LayoutGroup::CalculateLayoutInputHorizontal();
  int minColumns = 1;
  // Without a constraint, the grid prefers to have as many columns as rows.
  int preferred = static_cast<int>(std::ceil(std::sqrt(static_cast<float>(GetChildCount()))));
  if (constraint_ == GridConstraint::FixedColumnCount) {
    minColumns = preferred = constraintCount_;
  } else if (constraint_ == GridConstraint::FixedRowCount) {
    minColumns = preferred = DivideRoundingUp(GetChildCount(), constraintCount_);
  }
  const float padding = GetPadding().GetSum(LayoutAxis::Horizontal);
  SetNeededSizes(LayoutAxis::Horizontal,
                 {padding + GetSpan(LayoutAxis::Horizontal, minColumns),
                  padding + GetSpan(LayoutAxis::Horizontal, preferred), -1});
}

void GridLayoutGroup::CalculateLayoutInputVertical() {
  int rows = constraintCount_;
  if (constraint_ != GridConstraint::FixedRowCount) {
    const int columns = constraint_ == GridConstraint::FixedColumnCount
                            ? constraintCount_
                            : CountFittingCells(LayoutAxis::Horizontal);
    rows = DivideRoundingUp(GetChildCount(), columns);
  }
  const float height =
      GetPadding().GetSum(LayoutAxis::Vertical) + GetSpan(LayoutAxis::Vertical, rows);
  SetNeededSizes(LayoutAxis::Vertical, {height, height, -1});
}

void GridLayoutGroup::SetLayoutHorizontal() {
  // Set the widths first, because the heights of the children may depend on them.
  for (const Ref<RectTransform>& child : GetLayoutChildren()) {
    child->SetSize(LayoutAxis::Horizontal, cellSize_.x);
  }
}

void GridLayoutGroup::SetLayoutVertical() {
  const int count = GetChildCount();
  if (count == 0) {
    return;
  }
  int columns = 1;
  int rows = 1;
  if (constraint_ == GridConstraint::FixedColumnCount) {
    columns = constraintCount_;
    rows = DivideRoundingUp(count, columns);
  } else if (constraint_ == GridConstraint::FixedRowCount) {
    rows = constraintCount_;
    columns = DivideRoundingUp(count, rows);
  } else {
    columns = CountFittingCells(LayoutAxis::Horizontal);
    rows = CountFittingCells(LayoutAxis::Vertical);
  }
  const bool fillsRows = startAxis_ == LayoutAxis::Horizontal;
  const int lineLength = fillsRows ? columns : rows;
  // Ignore empty columns and rows, so that the used ones are aligned correctly.
  const int lines = DivideRoundingUp(count, lineLength);
  columns = fillsRows ? std::min(columns, count) : lines;
  rows = fillsRows ? lines : std::min(rows, count);

  const glm::vec2 start(
      GetStartOffset(LayoutAxis::Horizontal, GetSpan(LayoutAxis::Horizontal, columns)),
      GetStartOffset(LayoutAxis::Vertical, GetSpan(LayoutAxis::Vertical, rows)));
  const int corner = static_cast<int>(startCorner_);
  for (int index = 0; index < count; ++index) {
    const int indexInLine = index % lineLength;
    const int line = index / lineLength;
    int column = fillsRows ? indexInLine : line;
    int row = fillsRows ? line : indexInLine;
    column = corner % 2 == 1 ? columns - 1 - column : column;
    row = corner / 2 == 1 ? rows - 1 - row : row;
    const glm::vec2 position = start + (cellSize_ + spacing_) * glm::vec2(column, row);
    RectTransform& child = *GetLayoutChildren()[static_cast<std::size_t>(index)];
    PlaceChild(child, LayoutAxis::Horizontal, position.x, cellSize_.x);
    PlaceChild(child, LayoutAxis::Vertical, position.y, cellSize_.y);
  }
}

int GridLayoutGroup::CountFittingCells(LayoutAxis axis) const {
  constexpr float rounding = 0.001f;
  const int index = static_cast<int>(axis);
  const float step = cellSize_[index] + spacing_[index];
  const float most = static_cast<float>(std::max(1, GetChildCount()));
  if (step <= 0) {
    return static_cast<int>(most);
  }
  const float room = GetSize(axis) - GetPadding().GetSum(axis) + spacing_[index] + rounding;
  return static_cast<int>(std::clamp(std::floor(room / step), 1.0f, most));
}

float GridLayoutGroup::GetSpan(LayoutAxis axis, int cells) const {
  const int index = static_cast<int>(axis);
  return static_cast<float>(cells) * (cellSize_[index] + spacing_[index]) - spacing_[index];
}

}  // namespace engine
