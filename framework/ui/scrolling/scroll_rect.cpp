#include "framework/ui/scrolling/scroll_rect.h"

#include <algorithm>
#include <array>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <utility>

#include "engine/type/type_builder.h"
#include "framework/utilities/maths/vector_extensions.h"

namespace Brumbold::Ui {

namespace {

// Converts the mode to coordinates: x from left (0) to right (1), y from bottom (0) to top (1).
glm::vec2 GetSides(ScrollRect::AdaptiveMode mode) {
  switch (mode) {
    case ScrollRect::AdaptiveMode::TopLeft:
      return {0, 1};
    case ScrollRect::AdaptiveMode::TopCentre:
      return {0.5f, 1};
    case ScrollRect::AdaptiveMode::TopRight:
      return {1, 1};
    case ScrollRect::AdaptiveMode::MiddleLeft:
      return {0, 0.5f};
    case ScrollRect::AdaptiveMode::MiddleRight:
      return {1, 0.5f};
    case ScrollRect::AdaptiveMode::BottomLeft:
      return {0, 0};
    case ScrollRect::AdaptiveMode::BottomCentre:
      return {0.5f, 0};
    case ScrollRect::AdaptiveMode::BottomRight:
      return {1, 0};
    case ScrollRect::AdaptiveMode::None:
      break;
  }
  return {0.5f, 0.5f};
}

}  // namespace

void ScrollRect::Describe(engine::TypeBuilder<ScrollRect>& type) {
  type.Bases<engine::ScrollView, IDebugLogType>();
  ENGINE_MEMBERS(ScrollRect, adaptiveMode_);
}
ENGINE_REGISTER_TYPE(ScrollRect);

void ScrollRect::SetInteractable(bool interactable) {
  interactionDisabled_ = !interactable;
  if (interactionDisabled_) {
    // End the drag here, because OnEndDrag is ignored from now on. Otherwise the content would not
    // spring back into its range.
    StopDragging();
    draggedOverLimit_.reset();
    SetDragging(false);
  }
}

glm::vec2 ScrollRect::GetScaledVelocity() const {
  return GetVelocity() / GetViewport()->GetRectangle().Size();
}

engine::Rectangle ScrollRect::GetContentRectangle(const engine::RectTransform& element) const {
  const engine::RectTransform& viewport = *GetViewport();
  const engine::Rectangle& own = element.GetRectangle();
  const auto convert = [&](const glm::vec2& corner) {
    return glm::vec2(viewport.ToLocal(element.ToWorld(glm::vec3(corner, 0))));
  };
  return engine::Rectangle::FromCorners(convert(own.Min()), convert(own.Max()));
}

void ScrollRect::OnCreated() {
  originalHorizontal_ = IsHorizontal();
  originalVertical_ = IsVertical();
  ScrollView::OnCreated();
}

void ScrollRect::OnDisabled() {
  ScrollView::OnDisabled();
  SetDragging(false);
}

void ScrollRect::OnLateFrame() {
  ScrollView::OnLateFrame();
  const glm::vec3 size(GetContentBounds().Size(), 0);
  // If the size has changed, AcquireChildrenChanged isn't called, so a new child can raise the
  // event again in the next frame. That does no harm: ScrollViewPageSnap then only updates its list
  // of pages again, and scrolls to the page that it shows anyway.
  if (!Vector3Extensions::Approximately(size, currentContentSize_) || AcquireChildrenChanged()) {
    currentContentSize_ = size;
    contentSizeHasChanged_.Raise(size);
  }
  if (adaptiveMode_ != AdaptiveMode::None && GetContent()) {
    AdaptContent();
  }
}

void ScrollRect::OnBeginDrag(engine::PointerEventData& data) {
  if (interactionDisabled_) {
    return;
  }
  ScrollView::OnBeginDrag(data);
  startedScrolling_.Raise();
  // A handler may have disabled the view.
  if (IsActiveAndEnabled()) {
    SetDragging(true);
  }
}

void ScrollRect::OnDrag(engine::PointerEventData& data) {
  if (interactionDisabled_) {
    return;
  }
  // Report the position before this movement, which ScrollView::OnDrag applies below.
  const glm::vec2 position = GetNormalisedPosition();
  // Negative beyond the left or lower end, and positive beyond the right or upper end.
  const glm::vec2 overshoot =
      glm::min(position, glm::vec2(0)) + glm::max(position - 1.0f, glm::vec2(0));
  if (overshoot != glm::vec2(0)) {
    draggedOverLimit_ = overshoot;
    constexpr bool isHeld = true;
    draggingOverLimit_.Raise(overshoot, GetVelocity(), isHeld);
  } else {
    draggedOverLimit_.reset();
  }
  ScrollView::OnDrag(data);
}

void ScrollRect::OnEndDrag(engine::PointerEventData& data) {
  if (interactionDisabled_) {
    return;
  }
  ScrollView::OnEndDrag(data);
  if (IsHeld()) {
    // The content follows another finger.
    return;
  }
  const std::optional<glm::vec2> overshoot = std::exchange(draggedOverLimit_, std::nullopt);
  if (overshoot) {
    constexpr bool isHeld = false;
    draggingOverLimit_.Raise(*overshoot, GetVelocity(), isHeld);
  }
  SetDragging(false);
}

void ScrollRect::SetDragging(bool dragging) {
  if (dragging_ != dragging) {
    dragging_ = dragging;
    draggingChanged_.Raise(dragging);
  }
}

bool ScrollRect::AcquireChildrenChanged() {
  // Swap the lists instead of copying one, to reuse their memory in every frame.
  std::swap(contentSet_, previousContentSet_);
  contentSet_.clear();
  if (GetContent()) {
    const engine::SceneObject& content = *GetContent()->GetSceneObject();
    for (std::size_t index = 0; index < content.GetChildCount(); ++index) {
      contentSet_.push_back(content.GetChild(index)->GetInstanceId());
    }
    std::sort(contentSet_.begin(), contentSet_.end());
  }
  return contentSet_ != previousContentSet_;
}

void ScrollRect::AdaptContent() {
  // Content that fits the viewport must not scroll.
  SetHorizontal(originalHorizontal_ && IsHorizontalScrollingNeeded());
  SetVertical(originalVertical_ && IsVerticalScrollingNeeded());
  const std::array<bool, 2> canEverScroll{originalHorizontal_, originalVertical_};
  const std::array<bool, 2> scrollsNow{IsHorizontal(), IsVertical()};
  const glm::vec2 startSides = GetSides(adaptiveMode_);
  const engine::Ref<engine::RectTransform>& content = GetContent();
  const engine::Rectangle& view = GetViewport()->GetRectangle();
  const engine::Rectangle oldRectangle = GetContentRectangle(*content);
  glm::vec2 pivot(0.5f);
  glm::vec2 place = oldRectangle.Min();
  glm::vec2 velocity = GetVelocity();
  for (int axis = 0; axis < 2; ++axis) {
    if (scrollsNow[axis]) {
      pivot[axis] = startSides[axis];
    }
    // Centre the content if it doesn't scroll. If it has just become scrollable, show the side that
    // the mode specifies. After that, leave the content where the player has scrolled it. The pivot
    // tells these cases apart, because it still has its old value in the first frame.
    const bool hasBecomeScrollable = scrollsNow[axis] && content->GetPivot()[axis] != pivot[axis];
    if (canEverScroll[axis] && (!scrollsNow[axis] || hasBecomeScrollable)) {
      place[axis] =
          view.Min()[axis] + (view.Size()[axis] - oldRectangle.Size()[axis]) * pivot[axis];
      velocity[axis] = 0;
    }
  }
  SetVelocity(velocity);
  // Changing the pivot moves the content, so measure the offset afterwards.
  content->SetPivot(pivot);
  const glm::vec2 offset = place - GetContentRectangle(*content).Min();
  // Ignore rounding errors.
  if (glm::length(offset) > 0.01f) {
    content->SetAnchoredPosition(content->GetAnchoredPosition() + offset);
  }
}

}  // namespace Brumbold::Ui
