#include "framework/ui/binding/selectors/ui_selector_populator_scroll_view.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiSelectorPopulatorScrollView::Describe(
    engine::TypeBuilder<UiSelectorPopulatorScrollView>& type) {
  type.Base<UiSelectorPopulator>();
  ENGINE_MEMBERS(UiSelectorPopulatorScrollView, scrollViewSelector_);
}

ENGINE_REGISTER_TYPE(UiSelectorPopulatorScrollView);

bool UiSelectorPopulatorScrollView::Setup() {
  if (!UiSelectorPopulator::Setup() || !scrollViewSelector_) {
    return false;
  }
  // Forget the previous state, so that the next refresh scrolls even if the same state is set
  // again.
  AddSubscription(GetSelector()->StateSetAction().Subscribe([this] { previousState_.reset(); }));
  return true;
}

void UiSelectorPopulatorScrollView::Refresh() {
  const std::string& current = GetSelector()->GetCurrentStateString();
  if (previousState_ == current || !scrollViewSelector_) {
    return;
  }
  // Select returns false if the scroll view isn't ready yet. The next refresh then tries again.
  const bool isSelected = scrollViewSelector_->Select(current);
  if (isSelected) {
    previousState_ = current;
  }
}

}  // namespace Brumbold::Ui
