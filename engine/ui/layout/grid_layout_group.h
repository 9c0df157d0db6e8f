#pragma once

#include "engine/ui/layout/layout_group.h"

namespace engine {

enum class GridCorner { UpperLeft = 0, UpperRight = 1, LowerLeft = 2, LowerRight = 3 };
ENGINE_ENUMERATION(GridCorner, UpperLeft, UpperRight, LowerLeft, LowerRight);

enum class GridConstraint { Flexible = 0, FixedColumnCount = 1, FixedRowCount = 2 };
ENGINE_ENUMERATION(GridConstraint, Flexible, FixedColumnCount, FixedRowCount);

// Places its children in a grid of equal cells.
class GridLayoutGroup : public LayoutGroup {
 public:
  static void Describe(TypeBuilder<GridLayoutGroup>& type);

  const glm::vec2& GetCellSize() const { return cellSize_; }
  void SetCellSize(const glm::vec2& size) { Change(cellSize_, size); }
  const glm::vec2& GetSpacing() const { return spacing_; }
  void SetSpacing(const glm::vec2& spacing) { Change(spacing_, spacing); }
  // The first child is placed in the start corner. The next children follow it along the start
  // axis.
  GridCorner GetStartCorner() const { return startCorner_; }
  void SetStartCorner(GridCorner corner) { Change(startCorner_, corner); }
  LayoutAxis GetStartAxis() const { return startAxis_; }
  void SetStartAxis(LayoutAxis axis) { Change(startAxis_, axis); }
  void SetConstraint(GridConstraint constraint) { Change(constraint_, constraint); }
  // The number of columns or rows that the constraint sets; at least 1.
  int GetConstraintCount() const { return constraintCount_; }
  void SetConstraintCount(int count) { Change(constraintCount_, count < 1 ? 1 : count); }

  void CalculateLayoutInputHorizontal() override;
  void CalculateLayoutInputVertical() override;
  void SetLayoutHorizontal() override;
  void SetLayoutVertical() override;

 private:
  struct GridSize {
    int columns;
    int rows;
  };

  // Returns how many columns and rows there may be. The children don't always fill them all.
  GridSize GetGridSize() const;
  int GetChildCount() const { return static_cast<int>(GetLayoutChildren().size()); }
  // Returns how many cells fit into the group's present size along the axis; at least 1.
  int CountFittingCells(LayoutAxis axis) const;
  // Returns how long a row or column of this many cells is, including the spacing between them.
  float GetSpan(LayoutAxis axis, int cells) const;

  glm::vec2 cellSize_{100};
  glm::vec2 spacing_{0};
  GridCorner startCorner_ = GridCorner::UpperLeft;
  LayoutAxis startAxis_ = LayoutAxis::Horizontal;
  GridConstraint constraint_ = GridConstraint::Flexible;
  int constraintCount_ = 2;
};

}  // namespace engine
