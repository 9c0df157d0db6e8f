#include "framework/ui/scrolling/scroll_view_selector.h"

#include "engine/base/errors.h"
#include "engine/type/type_builder.h"
#include "framework/ui/scrolling/scroll_target.h"

namespace Brumbold::Ui {

using Execution::UpdateState;
using Execution::UpdateType;

namespace {

constexpr float selectorPositionDifferenceEpsilon = 5e-5f;

}  // namespace

void ScrollViewSelector::Describe(engine::TypeBuilder<ScrollViewSelector>& type) {
  type.Base<EngineBehaviour>();
  ENGINE_MEMBERS(ScrollViewSelector, scrollRect_, content_, locatorList_, locatorContainerList_,
                 smoothing_);
}
ENGINE_REGISTER_TYPE(ScrollViewSelector);

bool ScrollViewSelector::Select(const std::string& id) {
  if (!ready_) {
    // There is no layout yet, so the caller must try again later.
    return false;
  }
  if (const engine::Ref<IUiLocator> locator = FindLocator(id)) {
    currentLocator_ = locator;
    if (!IsRegisteredForUpdate(UpdateType::Update)) {
      cancelled = false;
      finished = false;
      RegisterForUpdate(UpdateType::Update);
    }
  }
  // The result only tells whether the selector is ready, not whether there is such a locator.
  return true;
}

void ScrollViewSelector::SetNormalizedPosition(const glm::vec2& position) {
  scrollRect_->SetNormalisedPosition(position);
}

void ScrollViewSelector::OnCreated() {
  EngineBehaviour::OnCreated();
  for (const engine::Ref<ScrollViewLocator>& locator : locatorList_) {
    const bool isNewId = locatorMap_.emplace(locator->GetId(), locator).second;
    if (!isNewId) {
      throw engine::DuplicateKeyError("There are two locators with the ID \"" + locator->GetId() +
                                      "\".");
    }
  }
  // The first update only sets ready_, because there is no layout before the first frame.
  RegisterForUpdate(UpdateType::Update);
}

UpdateState ScrollViewSelector::OnUpdate() {
  if (!ready_) {
    ready_ = true;
    return UpdateState::Finished;
  }
  if (scrollRect_->IsDragging() || !currentLocator_) {
    cancelled = true;
    return UpdateState::Finished;
  }
  if (!currentLocator_->IsActive()) {
    // Wait until the view can scroll to the locator.
    return UpdateState::Updating;
  }
  // Scroll until the selected position is at the viewport's upper right corner.
  const ScrollTarget target(
      *scrollRect_, *content_,
      currentLocator_->GetPosition() - scrollRect_->GetViewport()->GetRectangle().Size());
  const glm::vec2 next = target.GetNextPosition(*scrollRect_, smoothing_);
  scrollRect_->SetNormalisedPosition(next);
  if (target.GetSquaredDistance(next) >
      target.GetSquaredTolerance(selectorPositionDifferenceEpsilon)) {
    return UpdateState::Updating;
  }
  finished = true;
  return UpdateState::Finished;
}

engine::Ref<IUiLocator> ScrollViewSelector::FindLocator(const std::string& id) const {
  if (const auto own = locatorMap_.find(id); own != locatorMap_.end()) {
    return own->second;
  }
  for (const engine::Ref<IUiLocatorContainer>& container : locatorContainerList_) {
    if (container) {
      const UiLocatorMap locators = container->GetLocators();
      if (const auto found = locators.find(id); found != locators.end()) {
        return found->second;
      }
    }
  }
  return {};
}

}  // namespace Brumbold::Ui
