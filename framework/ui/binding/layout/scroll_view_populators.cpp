#include "framework/ui/binding/layout/scroll_view_populators.h"

#include <cmath>

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiScrollViewPopulator::Describe(engine::TypeBuilder<UiScrollViewPopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeScrollView>>();
  ENGINE_MEMBERS(UiScrollViewPopulator, scrollRect_);
  type.Member("scrollViewData", &UiScrollViewPopulator::node_);
}
ENGINE_REGISTER_TYPE(UiScrollViewPopulator);

bool UiScrollViewPopulator::Setup() {
  if (!scrollRect_ || !node_) {
    return false;
  }
  interactable_ = BooleanValue(node_, node_->interactable, scrollRect_->IsInteractable());
  horizontal_ = BooleanValue(node_, node_->horizontal, scrollRect_->IsHorizontal());
  vertical_ = BooleanValue(node_, node_->vertical, scrollRect_->IsVertical());
  normalizedVerticalPosition_ =
      FloatValue(node_, node_->normalizedVerticalPosition, scrollRect_->GetNormalisedPosition().y);
  AddSubscription(
      scrollRect_->StartedScrolling().Subscribe([this] { hasStartedScrolling_ = true; }));
  const auto moveTo = [this](float position) {
    scrollRect_->SetNormalisedPosition({scrollRect_->GetNormalisedPosition().x, position});
  };
  AddSubscription(normalizedVerticalPosition_.OnDataValueChanged().Subscribe(
      [moveTo](const float&, const float& position) { moveTo(position); }));
  // Also subscribe to OnDataValueSet, because OnDataValueChanged isn't raised if the first value
  // that code sets is 0. OnDataValueAssigned alone won't do: it would scroll the view back when
  // code assigns the same position again.
  AddSubscription(normalizedVerticalPosition_.OnDataValueSet().Subscribe(moveTo));
  return true;
}

void UiScrollViewPopulator::Refresh() {
  scrollRect_->SetInteractable(interactable_.GetValue());
  scrollRect_->SetHorizontal(horizontal_.GetValue());
  scrollRect_->SetVertical(vertical_.GetValue());
  if (hasStartedScrolling_) {
    hasStartedScrolling_ = false;
    node_->OnStartedScrolling();
  }
  // Don't clear this flag: while it is set, the view must stay at its lower left end.
  if (node_->resetNormalizedPosition) {
    scrollRect_->SetNormalisedPosition({0, 0});
  }
}

void UiScrollViewPageSnapPopulator::Describe(
    engine::TypeBuilder<UiScrollViewPageSnapPopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeScrollViewPageSnap>>();
  ENGINE_MEMBERS(UiScrollViewPageSnapPopulator, scrollViewPageSnap_);
  type.Member("scrollViewPageSnapData", &UiScrollViewPageSnapPopulator::node_);
  ENGINE_MEMBERS(UiScrollViewPageSnapPopulator, id_, scrollLimitVelocity_);
}
ENGINE_REGISTER_TYPE(UiScrollViewPageSnapPopulator);

bool UiScrollViewPageSnapPopulator::Setup() {
  if (!scrollViewPageSnap_ || !node_) {
    return false;
  }
  interactable_ = BooleanValue(node_, node_->interactable, scrollViewPageSnap_->IsInteractable());
  targetPage_ = IntegerValue(node_, node_->targetPage, scrollViewPageSnap_->GetActivePage());
  // Listen to all assignments, not just changes. The player may have scrolled away, and assigning
  // the same page again must scroll back to it.
  AddSubscription(targetPage_.OnDataValueAssigned().Subscribe(
      [this](const int&, const int& page) { scrollViewPageSnap_->SetActivePage(page); }));
  AddSubscription(scrollViewPageSnap_->DraggingOverLimit().Subscribe(
      [this](const glm::vec2& overshoot, const glm::vec2& velocity, bool held) {
        OnDraggingOverLimit(overshoot, velocity, held);
      }));
  return true;
}

void UiScrollViewPageSnapPopulator::Refresh() {
  scrollViewPageSnap_->SetInteractable(interactable_.GetValue());
  if (scrollViewPageSnap_->GetPageCount() > 0) {
    // Setup can't select the first page, because the pages may not exist yet.
    if (!activePageSet_) {
      activePageSet_ = true;
      scrollViewPageSnap_->SetActivePage(targetPage_.GetValue());
    }
    node_->RegisterInstance(id_, scrollViewPageSnap_->GetActivePage(),
                            scrollViewPageSnap_->GetPageCount(),
                            scrollViewPageSnap_->GetPriorityPage());
  }
  if (draggedOverLimit_) {
    const DragLimit drag = *draggedOverLimit_;
    draggedOverLimit_.reset();
    node_->DraggedOverLimit(id_, drag.limit, drag.held);
  }
}

void UiScrollViewPageSnapPopulator::OnDraggingOverLimit(const glm::vec2& overshoot,
                                                        const glm::vec2& velocity, bool held) {
  // `overshoot` is positive if the content is too far to the left or too low. `velocity` is
  // positive if the content moves to the right or up. If the signs differ, the content moves
  // further out of its range.
  const auto isPulledOutwards = [&](int axis) {
    return std::abs(velocity[axis]) > scrollLimitVelocity_[axis] &&
           (velocity[axis] < 0) != (overshoot[axis] < 0);
  };
  if (isPulledOutwards(0) || isPulledOutwards(1)) {
    draggedOverLimit_ = DragLimit{overshoot, held};
  } else {
    draggedOverLimit_.reset();
  }
}

void UiScrollViewPagePriorityPopulator::Describe(
    engine::TypeBuilder<UiScrollViewPagePriorityPopulator>& type) {
  using Populator = UiScrollViewPagePriorityPopulator;
  type.Base<BoundPopulator<UiDataStorageNodeScrollViewPagePriority>>();
  ENGINE_MEMBERS(Populator, scrollViewPagePriority_);
  type.Member("scrollViewPagePagePriorityData", &Populator::node_);
}
ENGINE_REGISTER_TYPE(UiScrollViewPagePriorityPopulator);

bool UiScrollViewPagePriorityPopulator::Setup() {
  if (!scrollViewPagePriority_ || !node_) {
    return false;
  }
  priority_ = IntegerValue(node_, node_->priority, scrollViewPagePriority_->priority);
  modifier_ = IntegerValue(node_, node_->modifier, 0);
  return true;
}

void UiScrollViewPagePriorityPopulator::RegisterObservers() {
  RegisterForObservation(priority_);
  RegisterForObservation(modifier_);
}

void UiScrollViewPagePriorityPopulator::Refresh() {
  scrollViewPagePriority_->priority = priority_.GetValue() + modifier_.GetValue();
}

}  // namespace Brumbold::Ui
