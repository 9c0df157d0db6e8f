/*
 * Scrolls the content step by step until the active page's upper left corner meets the viewport's.
 * Scroll view events, a resize seen in OnLateFrame and SetActivePage only record what changed and
 * register for updates; OnUpdate does the moving until it returns Finished. It first rebuilds the
 * page list if refreshPages_ asks for it, so page counts and indices describe the last rebuild
 * rather than the current children.
 */
#include "framework/ui/scrolling/scroll_view_page_snap.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "engine/type/type_builder.h"
#include "framework/ui/scrolling/scroll_target.h"
#include "framework/ui/scrolling/scroll_view_page_priority.h"
#include "framework/utilities/maths/rect_extensions.h"

namespace Brumbold::Ui {

using Execution::UpdateState;
using Execution::UpdateType;

namespace {

constexpr float pageSnapPositionDifferenceEpsilon = 1e-6f;

}  // namespace

void ScrollViewPagePriority::Describe(engine::TypeBuilder<ScrollViewPagePriority>& type) {
  type.Base<EngineBehaviour>();
  ENGINE_MEMBERS(ScrollViewPagePriority, priority);
}
ENGINE_REGISTER_TYPE(ScrollViewPagePriority);

void ScrollViewPageSnap::Describe(engine::TypeBuilder<ScrollViewPageSnap>& type) {
  type.Base<EngineBehaviour>();
  ENGINE_MEMBERS(ScrollViewPageSnap, scrollRect_, content_, smoothing_, jogVelocityThreshold_);
}
ENGINE_REGISTER_TYPE(ScrollViewPageSnap);

// Looks up the priority component once, when the list is built. A component added later is noticed
// only after the next rebuild, but a changed priority value counts at once.
ScrollViewPageSnap::Page::Page(const engine::Ref<engine::RectTransform>& transform)
    : transform(transform), pagePriority(transform->GetComponent<ScrollViewPagePriority>()) {
}

int ScrollViewPageSnap::Page::GetPriority() const {
  return pagePriority ? pagePriority->priority : 0;
}

// With 3 pages, a target of 7 gives 2. targetPage_ itself stays 7, so the view can still go there
// when the list has grown. The outer max turns the -1 of an empty list into 0.
int ScrollViewPageSnap::GetActivePage() const {
  return std::max(0, std::min(targetPage_, GetPageCount() - 1));
}

void ScrollViewPageSnap::SetActivePage(int page) {
  // The end of a drag picks its own target in OnDraggingChanged, which would replace a page set
  // here.
  if (!scrollRect_->IsDragging()) {
    targetPage_ = page;
    StartMoving();
  }
}

int ScrollViewPageSnap::GetPriorityPage() const {
  // If no page has a positive priority, this is the first page.
  int found = 0;
  int highest = 0;
  for (int index = 0; index < GetPageCount(); ++index) {
    const int priority = pageList_[index].GetPriority();
    // Priorities of -1, 5 and 5 give page 1, because the strict comparison keeps the first of
    // equals.
    if (priority > highest) {
      highest = priority;
      found = index;
    }
  }
  return found;
}

void ScrollViewPageSnap::OnCreated() {
  EngineBehaviour::OnCreated();
  // The handlers capture `this`, so OnDestroyed must end these subscriptions before the object
  // goes away.
  contentSizeSubscription_ =
      scrollRect_->ContentSizeHasChanged().Subscribe([this](const glm::vec3&) { RefreshPages(); });
  draggingSubscription_ = scrollRect_->DraggingChanged().Subscribe(
      [this](bool dragging) { OnDraggingChanged(dragging); });
  overLimitSubscription_ = scrollRect_->DraggingOverLimit().Subscribe(
      [this](const glm::vec2& overshoot, const glm::vec2& velocity, bool held) {
        draggingOverLimit_.Raise(overshoot, velocity, held);
      });
}

void ScrollViewPageSnap::OnEnabled() {
  EngineBehaviour::OnEnabled();
  RefreshPages();
}

void ScrollViewPageSnap::OnDestroyed() {
  contentSizeSubscription_.End();
  draggingSubscription_.End();
  overLimitSubscription_.End();
  EngineBehaviour::OnDestroyed();
}

void ScrollViewPageSnap::OnLateFrame() {
  const glm::vec2 size = scrollRect_->GetViewport()->GetRectangle().Size();
  // viewSize_ starts at 0, so the first frame with a sized viewport also starts a movement.
  if (viewSize_ != size) {
    viewSize_ = size;
    StartMoving();
  }
}

void ScrollViewPageSnap::StartMoving() {
  if (!IsRegisteredForUpdate(UpdateType::Update)) {
    RegisterForUpdate(UpdateType::Update);
  }
}

void ScrollViewPageSnap::RefreshPages() {
  // The rebuild waits for the next OnUpdate, so several changes before it cost only one.
  refreshPages_ = true;
  StartMoving();
}

void ScrollViewPageSnap::OnDraggingChanged(bool dragging) {
  if (!dragging) {
    targetPage_ = GetTargetPage();
    StartMoving();
  }
}

UpdateState ScrollViewPageSnap::OnUpdate() {
  // This comes before the early returns, so that the list is refreshed even if the view doesn't
  // move.
  UpdatePageList();
  if (scrollRect_->IsDragging()) {
    cancelled = true;
    return UpdateState::Finished;
  }
  if (GetPageCount() < 2) {
    return UpdateState::Finished;
  }
  const engine::Ref<engine::RectTransform>& page = pageList_[GetActivePage()].transform;
  if (!page) {
    // The page was destroyed in this frame. The scroll view will raise ContentSizeHasChanged, which
    // starts the movement again.
    return UpdateState::Finished;
  }
  // Scroll until the page's upper left corner is at the viewport's upper left corner. ScrollTarget
  // needs the lower left corner, which is one viewport height further down.
  const engine::Rectangle area = page->GetRectangle();
  const float viewHeight = scrollRect_->GetViewport()->GetRectangle().height;
  // For a page at (800, 0) whose rectangle runs from (0, -400) to (800, 0), and a viewport 600
  // high, this is (800, -600), which lies 200 below the page's own lower edge.
  const glm::vec2 lowerLeft =
      glm::vec2(page->GetLocalPosition()) + glm::vec2(area.Min().x, area.Max().y - viewHeight);
  const ScrollTarget target(*scrollRect_, *content_, lowerLeft);
  const glm::vec2 next = target.GetNextPosition(*scrollRect_, smoothing_);
  if (target.GetSquaredDistance(next) >=
      target.GetSquaredTolerance(pageSnapPositionDifferenceEpsilon)) {
    scrollRect_->SetNormalisedPosition(next);
    return UpdateState::Updating;
  }
  // Smoothed steps only approach the target, so the last one sets the exact position.
  scrollRect_->SetNormalisedPosition(target.GetPosition());
  finished = true;
  return UpdateState::Finished;
}

void ScrollViewPageSnap::UpdatePageList() {
  // Without content, the flag stays set, so the request survives until an update finds some.
  if (!refreshPages_ || !scrollRect_->GetContent()) {
    return;
  }
  refreshPages_ = false;
  pageList_.clear();
  const engine::SceneObject& content = *scrollRect_->GetContent()->GetSceneObject();
  for (std::size_t child = 0; child < content.GetChildCount(); ++child) {
    const engine::Ref<engine::SceneObject> object = content.GetChild(child);
    const auto element = object->GetTransform().As<engine::RectTransform>();
    // Skipped children get no index: if the second of three is inactive, the third becomes page 1.
    if (element && object->IsActiveInHierarchy()) {
      pageList_.emplace_back(element);
    }
  }
}

int ScrollViewPageSnap::GetClosestPage() const {
  // The closest page is the one with the largest visible part.
  int closest = 0;
  float longestSquaredDiagonal = 0;
  for (int index = 0; index < GetPageCount(); ++index) {
    const engine::Ref<engine::RectTransform>& page = pageList_[index].transform;
    engine::Rectangle visiblePart;
    if (!page ||
        !RectExtensions::Intersect(scrollRect_->GetContentRectangle(*page),
                                   scrollRect_->GetViewport()->GetRectangle(), visiblePart)) {
      continue;
    }
    // Compare diagonals, because the area is always 0 if the pages have no height.
    const float squaredDiagonal = glm::dot(visiblePart.Size(), visiblePart.Size());
    // Visible parts of 300 × 600 and 500 × 600 give 450000 and 610000, so the second page wins. A
    // tie keeps the earlier page, and if nothing is visible, the result is 0.
    if (squaredDiagonal > longestSquaredDiagonal) {
      longestSquaredDiagonal = squaredDiagonal;
      closest = index;
    }
  }
  return closest;
}

int ScrollViewPageSnap::GetTargetPage() const {
  const glm::vec2 velocity = scrollRect_->GetScaledVelocity();
  const int closest = GetClosestPage();
  // With a threshold of 0.5, a velocity of (-0.6, 0.1) is a flick, because 0.37 exceeds 0.25. It
  // is mainly horizontal and negative, so it leads forward.
  const bool isFlick = glm::dot(velocity, velocity) > jogVelocityThreshold_ * jogVelocityThreshold_;
  if (!isFlick) {
    return closest;
  }
  // Flicking the content left or up leads to the next page.
  const bool isHorizontal = std::abs(velocity.x) > std::abs(velocity.y);
  const bool isForward = isHorizontal ? velocity.x < 0 : velocity.y > 0;
  const int neighbour = isForward ? closest + 1 : closest - 1;
  // Without pages, this returns -1, which GetActivePage handles. std::clamp would need a page.
  return std::min(std::max(neighbour, 0), GetPageCount() - 1);
}

}  // namespace Brumbold::Ui
