/*
 * Passes the press and release events of an AntiButton on to a UiDataStorageNodeAntiButton.
 * Describe registers both references, and Setup then connects the two objects directly.
 */
#include "framework/ui/binding/controls/ui_anti_button_populator.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiAntiButtonPopulator::Describe(engine::TypeBuilder<UiAntiButtonPopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeAntiButton>>();
  type.Member("antiButtonData", &UiAntiButtonPopulator::node_);
  ENGINE_MEMBERS(UiAntiButtonPopulator, antiButton_);
}
ENGINE_REGISTER_TYPE(UiAntiButtonPopulator);

bool UiAntiButtonPopulator::Setup() {
  // Both ends must exist before either handler is added, so a false result leaves nothing
  // subscribed.
  if (!node_ || !antiButton_) {
    return false;
  }
  // These handlers end by themselves when the node is destroyed.
  antiButton_->OnPressedDown().Add(&*node_, &UiDataStorageNodeAntiButton::OnPressedDown);
  antiButton_->OnPressedUp().Add(&*node_, &UiDataStorageNodeAntiButton::OnPressedUp);
  return true;
}

}  // namespace Brumbold::Ui
