/*
 * Arranges children of equal size in a grid. The sizes are calculated first and the children are
 * placed afterwards, with the horizontal step before the vertical one on both occasions, because a
 * flexible grid derives its number of rows from the element's width. SetLayoutVertical does the
 * actual placing on both axes. The constraint decides how many columns and rows there are, and the
 * start axis and corner decide the order in which they are filled.
 */
#include "engine/ui/layout/grid_layout_group.h"

#include <algorithm>
#include <cmath>

#include "engine/type/type_builder.h"

namespace engine {

namespace {

// For example, 7 children in lines of 3 need (7 + 2) / 3 = 3 lines, and 6 children need 2. The
// divisor must be at least 1.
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
  // A flexible grid keeps this minimum of one column, because its children can wrap until they
  // form a single column.
  int minColumns = 1;
  int preferredColumns = 1;
  switch (constraint_) {
    // With 10 children, the square root of about 3.16 is rounded up to 4 columns.
    case GridConstraint::Flexible:
      // Prefer as many columns as rows.
      preferredColumns =
          static_cast<int>(std::ceil(std::sqrt(static_cast<float>(GetChildCount()))));
      break;
    case GridConstraint::FixedColumnCount:
      minColumns = constraintCount_;
      preferredColumns = minColumns;
      break;
    case GridConstraint::FixedRowCount:
      minColumns = DivideRoundingUp(GetChildCount(), constraintCount_);
      preferredColumns = minColumns;
      break;
  }
  const float padding = GetPadding().GetSum(LayoutAxis::Horizontal);
  SetNeededSizes(LayoutAxis::Horizontal,
                 {padding + GetSpan(LayoutAxis::Horizontal, minColumns),
                  padding + GetSpan(LayoutAxis::Horizontal, preferredColumns), -1});
}

// A flexible grid reads the element's current width here, so the width must be final before this
// runs. The number of rows is then settled, which is why the minimum and preferred heights are
// equal.
void GridLayoutGroup::CalculateLayoutInputVertical() {
  int rows = constraintCount_;
  if (constraint_ != GridConstraint::FixedRowCount) {
    const int columns = constraint_ == GridConstraint::FixedColumnCount
                            ? constraintCount_
                            : CountFittingCells(LayoutAxis::Horizontal);
    // CountFittingCells returns at least 1, so this never divides by zero.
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
  auto [columns, rows] = GetGridSize();
  // The children fill one line after the other. The lines are rows or columns.
  const bool fillsRows = startAxis_ == LayoutAxis::Horizontal;
  const int lineLength = fillsRows ? columns : rows;
  const int lines = DivideRoundingUp(count, lineLength);
  // Ignore empty columns and rows, so that the used ones are aligned correctly.
  if (fillsRows) {
    // If 5 columns fit but there are only 2 children, the block to align is 2 columns wide.
    columns = std::min(columns, count);
    rows = lines;
  } else {
    columns = lines;
    rows = std::min(rows, count);
  }

  const glm::vec2 start(
      GetStartOffset(LayoutAxis::Horizontal, GetSpan(LayoutAxis::Horizontal, columns)),
      GetStartOffset(LayoutAxis::Vertical, GetSpan(LayoutAxis::Vertical, rows)));
  const bool startsAtRight =
      startCorner_ == GridCorner::UpperRight || startCorner_ == GridCorner::LowerRight;
  const bool startsAtBottom =
      startCorner_ == GridCorner::LowerLeft || startCorner_ == GridCorner::LowerRight;
  for (int index = 0; index < count; ++index) {
    const int indexInLine = index % lineLength;
    const int line = index / lineLength;
    int column = fillsRows ? indexInLine : line;
    int row = fillsRows ? line : indexInLine;
    // Mirror the column within the used ones: of 3 columns, 0 becomes 2. This needs the reduced
    // count from above, or the children would be shifted by the empty columns.
    if (startsAtRight) {
      column = columns - 1 - column;
    }
    if (startsAtBottom) {
      row = rows - 1 - row;
    }
    const glm::vec2 position = start + (cellSize_ + spacing_) * glm::vec2(column, row);
    RectTransform& child = *GetLayoutChildren()[static_cast<std::size_t>(index)];
    PlaceChild(child, LayoutAxis::Horizontal, position.x, cellSize_.x);
    PlaceChild(child, LayoutAxis::Vertical, position.y, cellSize_.y);
  }
}

// With a fixed count, the other dimension follows from the number of children. Only a flexible
// grid depends on the element's size.
GridLayoutGroup::GridSize GridLayoutGroup::GetGridSize() const {
  switch (constraint_) {
    case GridConstraint::FixedColumnCount:
      return {constraintCount_, DivideRoundingUp(GetChildCount(), constraintCount_)};
    case GridConstraint::FixedRowCount:
      return {DivideRoundingUp(GetChildCount(), constraintCount_), constraintCount_};
    default:
      return {CountFittingCells(LayoutAxis::Horizontal), CountFittingCells(LayoutAxis::Vertical)};
  }
}

int GridLayoutGroup::CountFittingCells(LayoutAxis axis) const {
  const int index = static_cast<int>(axis);
  const float step = cellSize_[index] + spacing_[index];
  // At least 1 even without children, because std::clamp below requires that its upper limit isn't
  // less than its lower one.
  const int maxCells = std::max(1, GetChildCount());
  // With a negative spacing that cancels out the cell size, the division below would be
  // meaningless, so all children count as fitting.
  if (step <= 0) {
    return maxCells;
  }
  // Without this, a rounding error could push the last cell into the next line.
  constexpr float tolerance = 0.001f;
  // The last cell needs no spacing after it, so there is room for one more.
  const float room = GetSize(axis) - GetPadding().GetSum(axis) + spacing_[index] + tolerance;
  // With a size of 320, no padding, cells of 100 and a spacing of 10, the room is 330.001 and 3
  // cells fit; with a size of 319, only 2 do. Clamping before the cast keeps the value within the
  // range of an int.
  return static_cast<int>(std::clamp(std::floor(room / step), 1.0f, static_cast<float>(maxCells)));
}

// There is one gap fewer than there are cells: 3 cells of 100 with a spacing of 10 take up 3 * 110
// - 10 = 320.
float GridLayoutGroup::GetSpan(LayoutAxis axis, int cells) const {
  const int index = static_cast<int>(axis);
  return static_cast<float>(cells) * (cellSize_[index] + spacing_[index]) - spacing_[index];
}

}  // namespace engine
