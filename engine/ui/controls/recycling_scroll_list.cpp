#include "engine/ui/controls/recycling_scroll_list.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/assets/instantiate.h"
#include "engine/base/errors.h"
#include "engine/base/logger.h"
#include "engine/maths/interpolation.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"

namespace engine {

void RecyclingScrollList::Describe(TypeBuilder<RecyclingScrollList>& type) {
  type.Base<Component>();
  type.Member("cell", &RecyclingScrollList::cellTemplate_);
  ENGINE_MEMBERS(RecyclingScrollList, spacing_, padding_);
}
ENGINE_REGISTER_TYPE(RecyclingScrollList);

void RecyclingScrollList::OnCreated() {
  const Ref<ScrollView> view = GetComponent<ScrollView>();
  if (!view || !view->GetContent() || !cellTemplate_) {
    throw InvalidOperationError(
        "The list \"" + GetName() +
        "\" needs a \"cell\" and, on the same object, a ScrollView with a content.");
  }
  // OnLateFrame skips lists without a view.
  view_ = view;
}

void RecyclingScrollList::SetItemCount(int count) {
  itemCount_ = std::max(0, count);
  needsRefill_ = true;
}

void RecyclingScrollList::ClearCells() {
  SetItemCount(0);
  scrolling_.reset();
  // Empty the map first, because a cell may use the list in its callback.
  const std::map<int, Ref<SceneObject>> shown = std::exchange(cells_, {});
  for (const auto& [index, cell] : shown) {
    ReleaseCell(cell);
  }
  // Before OnCreated, the list has no view and is not scrolled.
  if (view_) {
    view_->SetVelocity({0, 0});
    MoveContent(-GetScrollOffset());
  }
}

void RecyclingScrollList::ScrollToCell(int index, float speed) {
  scrolling_ = Scrolling{.index = index, .speed = speed > 0 ? speed : INFINITY};
}

Ref<SceneObject> RecyclingScrollList::FindCell(int index) const {
  const auto found = cells_.find(index);
  return found == cells_.end() ? nullptr : found->second;
}

LayoutAxis RecyclingScrollList::GetAxis() const {
  return view_->IsVertical() ? LayoutAxis::Vertical : LayoutAxis::Horizontal;
}

float RecyclingScrollList::GetCellLength() const {
  const auto element = cellTemplate_->GetTransform().As<RectTransform>();
  const float length = element ? element->GetSizeDelta()[static_cast<int>(GetAxis())] : 0;
  // Avoid a length of 0, because an infinite number of cells would then fit into the window.
  return std::max(length, 1.0f);
}

float RecyclingScrollList::GetStart(int index) const {
  return padding_ + static_cast<float>(index) * (GetCellLength() + spacing_);
}

float RecyclingScrollList::GetScrollOffset() const {
  const Rectangle content = view_->GetContentBounds();
  const Rectangle& window = view_->GetViewport()->GetRectangle();
  return GetAxis() == LayoutAxis::Vertical ? content.MaxY() - window.MaxY() : window.x - content.x;
}

void RecyclingScrollList::MoveContent(float distance) {
  if (distance == 0) {
    return;
  }
  // To show items further below or to the right, the content moves up or to the left.
  const glm::vec2 way =
      GetAxis() == LayoutAxis::Vertical ? glm::vec2(0, distance) : glm::vec2(-distance, 0);
  view_->GetContent()->SetAnchoredPosition(view_->GetContent()->GetAnchoredPosition() + way);
}

void RecyclingScrollList::ResizeContent() {
  // The steps below may move the content, so restore the scroll position afterwards.
  const float scrolled = GetScrollOffset();
  RectTransform& content = *view_->GetContent();
  // With its pivot at the start of the list, the content grows towards the end.
  glm::vec2 pivot = content.GetPivot();
  pivot[static_cast<int>(GetAxis())] = GetAxis() == LayoutAxis::Vertical ? 1 : 0;
  content.SetPivot(pivot);
  const float length = itemCount_ == 0 ? 0 : GetStart(itemCount_ - 1) + GetCellLength() + padding_;
  content.SetSize(GetAxis(), length);
  MoveContent(scrolled - GetScrollOffset());
}

void RecyclingScrollList::ContinueScrolling(float seconds) {
  const glm::vec2 position = view_->GetContent()->GetAnchoredPosition();
  const bool wasMovedByOthers = scrolling_->position && *scrolling_->position != position;
  if (wasMovedByOthers) {
    scrolling_.reset();
    return;
  }
  const int axis = static_cast<int>(GetAxis());
  const float contentLength = view_->GetContentBounds().Size()[axis];
  const float viewLength = view_->GetViewport()->GetRectangle().Size()[axis];
  const float maxOffset = std::max(0.0f, contentLength - viewLength);
  const float target = std::clamp(GetStart(scrolling_->index) - padding_, 0.0f, maxOffset);
  const float offset = GetScrollOffset();
  // Don't multiply an infinite speed, because the result is NaN if the frame takes no time.
  const float step = std::isinf(scrolling_->speed) ? INFINITY : scrolling_->speed * seconds;
  const float nextOffset = MoveTowards(offset, target, step);
  view_->SetVelocity({0, 0});
  MoveContent(nextOffset - offset);
  scrolling_->position = view_->GetContent()->GetAnchoredPosition();
  if (nextOffset == target) {
    scrolling_.reset();
  }
}

RecyclingScrollList::ItemRange RecyclingScrollList::FindVisibleItems() const {
  const float viewStart = GetScrollOffset() - padding_;
  const float viewLength = view_->GetViewport()->GetRectangle().Size()[static_cast<int>(GetAxis())];
  const float cellDistance = std::max(GetCellLength() + spacing_, 1.0f);
  const auto limitIndex = [this](float index) {
    return static_cast<int>(std::clamp(index, 0.0f, static_cast<float>(itemCount_)));
  };
  // If only the spacing after an item is in view, the item is not visible.
  return {.first = limitIndex(std::floor((viewStart + spacing_) / cellDistance)),
          .end = limitIndex(std::ceil((viewStart + viewLength) / cellDistance))};
}

void RecyclingScrollList::OnLateFrame() {
  if (!view_) {
    return;
  }
  const bool refills = std::exchange(needsRefill_, false);
  if (refills) {
    ResizeContent();
  }
  if (scrolling_) {
    ContinueScrolling(GetService<FrameTime>().unscaledDeltaTime);
  }

  const ItemRange visible = FindVisibleItems();
  // Use a copy, because a cell may clear or refill the list in its callbacks.
  const std::map<int, Ref<SceneObject>> shown = cells_;
  for (const auto& [index, cell] : shown) {
    if (index < visible.first || index >= visible.end) {
      cells_.erase(index);
      ReleaseCell(cell);
    }
  }
  // Check the item count again in each step, because a callback may reduce it.
  for (int index = visible.first; index < visible.end && index < itemCount_; ++index) {
    if (refills || !FindCell(index)) {
      ShowCell(index);
    }
  }
}

Ref<SceneObject> RecyclingScrollList::TakeCell() {
  while (!unusedCells_.empty()) {
    const Ref<SceneObject> cell = unusedCells_.back();
    unusedCells_.pop_back();
    // Skip cells that other code has destroyed.
    if (cell) {
      return cell;
    }
  }
  return Instantiate(cellTemplate_, view_->GetContent()->GetSceneObject());
}

void RecyclingScrollList::ShowCell(int index) {
  Ref<SceneObject> cell = FindCell(index);
  if (!cell) {
    cell = TakeCell();
    cells_[index] = cell;
    cell->GetTransform().As<RectTransform>()->SetInsetAndSizeFromParentEdge(
        GetAxis() == LayoutAxis::Vertical ? RectangleEdge::Top : RectangleEdge::Left,
        GetStart(index), GetCellLength());
    cell->SetActive(true);
  }
  for (const Ref<IRecycledCell>& receiver : cell->GetComponentsInChildren<IRecycledCell>()) {
    CatchAndLog(cell, [&] { receiver->ScrollCellIndex(index); });
  }
}

void RecyclingScrollList::ReleaseCell(const Ref<SceneObject>& cell) {
  // Other code may have destroyed the cell.
  if (!cell) {
    return;
  }
  for (const Ref<IRecycledCell>& receiver :
       cell->GetComponentsInChildren<IRecycledCell>(Inactive::Include)) {
    CatchAndLog(cell, [&] { receiver->CellCleared(); });
  }
  cell->SetActive(false);
  unusedCells_.push_back(cell);
}

}  // namespace engine
