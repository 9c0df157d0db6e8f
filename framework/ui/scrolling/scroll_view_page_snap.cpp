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

ScrollViewPageSnap::Page::Page(const engine::Ref<engine::RectTransform>& transform)
    : transform(transform), pagePriority(transform->GetComponent<ScrollViewPagePriority>()) {
}

int ScrollViewPageSnap::Page::GetPriority() const {
  return pagePriority ? pagePriority->priority : 0;
}

int ScrollViewPageSnap::GetActivePage() const {
  return std::max(0, std::min(targetPage_, GetPageCount() - 1));
}

void ScrollViewPageSnap::SetActivePage(int page) {
  if (!scrollRect_->IsDragging()) {
    targetPage_ = page;
    StartMoving();
  }
}

int ScrollViewPageSnap::GetPriorityPage() const {
  int found = 0;
  int highest = 0;
  for (int index = 0; index < GetPageCount(); ++index) {
    const int priority = pageList_[index].GetPriority();
    if (priority > highest) {
      highest = priority;
      found = index;
    }
  }
  return found;
}

void ScrollViewPageSnap::OnCreated() {
  EngineBehaviour::OnCreated();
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
  // Scroll until the page's upper left corner is at the viewport's upper left corner.
  const engine::Rectangle area = page->GetRectangle();
  const ScrollTarget target(
      *scrollRect_, *content_,
      glm::vec2(page->GetLocalPosition()) +
          glm::vec2(area.Min().x,
                    area.Max().y - scrollRect_->GetViewport()->GetRectangle().height));
  const glm::vec2 next = target.GetNextPosition(*scrollRect_, smoothing_);
  if (target.GetSquaredDistance(next) >=
      target.GetSquaredTolerance(pageSnapPositionDifferenceEpsilon)) {
    scrollRect_->SetNormalisedPosition(next);
    return UpdateState::Updating;
  }
  scrollRect_->SetNormalisedPosition(target.GetPosition());
  finished = true;
  return UpdateState::Finished;
}

void ScrollViewPageSnap::UpdatePageList() {
  if (!refreshPages_ || !scrollRect_->GetContent()) {
    return;
  }
  refreshPages_ = false;
  const engine::SceneObject& content = *scrollRect_->GetContent()->GetSceneObject();
  std::size_t count = 0;
  for (std::size_t child = 0; child < content.GetChildCount(); ++child) {
    const engine::Ref<engine::SceneObject> object = content.GetChild(child);
    const auto element = object->GetTransform().As<engine::RectTransform>();
    if (!element || !object->IsActiveInHierarchy()) {
      continue;
    }
    const auto place = pageList_.begin() + static_cast<std::ptrdiff_t>(count++);
    const auto existing = std::find_if(
        place, pageList_.end(), [&element](const Page& page) { return page.transform == element; });
    if (existing == pageList_.end()) {
      pageList_.insert(place, Page(element));
    } else {
      std::rotate(place, existing, existing + 1);
    }
  }
  pageList_.erase(pageList_.begin() + static_cast<std::ptrdiff_t>(count), pageList_.end());
}

int ScrollViewPageSnap::GetClosestPage() const {
  int closest = 0;
  float largest = 0;
  for (int index = 0; index < GetPageCount(); ++index) {
    const engine::Ref<engine::RectTransform>& page = pageList_[index].transform;
    engine::Rectangle visiblePart;
    if (page &&
        RectExtensions::Intersect(scrollRect_->GetContentRectangle(*page),
                                  scrollRect_->GetViewport()->GetRectangle(), visiblePart)) {
      const float size = glm::dot(visiblePart.Size(), visiblePart.Size());
      if (size > largest) {
        largest = size;
        closest = index;
      }
    }
  }
  return closest;
}

int ScrollViewPageSnap::GetTargetPage() const {
  const glm::vec2 velocity = scrollRect_->GetScaledVelocity();
  const int closest = GetClosestPage();
  if (!(glm::dot(velocity, velocity) > jogVelocityThreshold_ * jogVelocityThreshold_)) {
    return closest;
  }
  // Dragging the content left or up leads to the next page.
  const bool isForward =
      std::abs(velocity.x) > std::abs(velocity.y) ? velocity.x < 0 : velocity.y > 0;
  return std::min(std::max(closest + (isForward ? 1 : -1), 0), GetPageCount() - 1);
}

}  // namespace Brumbold::Ui
