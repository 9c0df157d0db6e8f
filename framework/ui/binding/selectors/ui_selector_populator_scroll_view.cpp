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
  AddSubscription(GetSelector()->StateSetAction().Subscribe([this] { previousState_.reset(); }));
  return true;
}

void UiSelectorPopulatorScrollView::Refresh() {
  const std::string& current = GetSelector()->GetCurrentStateString();
  // Select returns false if the scroll view isn't ready yet. The next refresh then tries again.
  if (previousState_ != current && scrollViewSelector_ && scrollViewSelector_->Select(current)) {
    previousState_ = current;
  }
}

}  // namespace Brumbold::Ui
