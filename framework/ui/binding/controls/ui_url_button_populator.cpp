/*
 * Refreshes the button through ClickPopulator, then writes the node's formatted text to the label.
 */
#include "framework/ui/binding/controls/ui_url_button_populator.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiUrlButtonPopulator::Describe(engine::TypeBuilder<UiUrlButtonPopulator>& type) {
  type.Base<ClickPopulator<UiDataStorageNodeUrlButton>>();
  type.Member("buttonData", &UiUrlButtonPopulator::node_);
  ENGINE_MEMBERS(UiUrlButtonPopulator, text_);
}
ENGINE_REGISTER_TYPE(UiUrlButtonPopulator);

void UiUrlButtonPopulator::Refresh() {
  ClickPopulator::Refresh();
  // The label is optional. Without it, the button still gets the base refresh.
  if (text_) {
    text_->SetText(node_->GetFormattedText());
  }
}

}  // namespace Brumbold::Ui
