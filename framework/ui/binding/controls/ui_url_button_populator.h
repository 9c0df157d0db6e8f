/*
 * Declares a clickable button for a URL node, which adds a text label to what ClickPopulator
 * provides.
 */
#pragma once

#include "framework/ui/binding/controls/ui_data_storage_node_url_button.h"
#include "framework/ui/binding/controls/ui_interactable_populator.h"

namespace Brumbold::Ui {

class UiUrlButtonPopulator final : public ClickPopulator<UiDataStorageNodeUrlButton> {
 public:
  static void Describe(engine::TypeBuilder<UiUrlButtonPopulator>& type);

 protected:
  void Refresh() override;

 private:
  engine::Ref<BrumboldSdfText> text_;
};

}  // namespace Brumbold::Ui
