/*
 * Declares the link between an AntiButton and its data node.
 */
#pragma once

#include "framework/ui/binding/bound_populator.h"
#include "framework/ui/binding/controls/ui_data_storage_node_button.h"
#include "framework/ui/widgets/anti_button.h"

namespace Brumbold::Ui {

class UiAntiButtonPopulator final : public BoundPopulator<UiDataStorageNodeAntiButton> {
 public:
  static void Describe(engine::TypeBuilder<UiAntiButtonPopulator>& type);

 protected:
  bool Setup() override;
  // Nothing to redraw: presses reach the node through the handlers added in Setup.
  void Refresh() override {}

 private:
  engine::Ref<AntiButton> antiButton_;
};

}  // namespace Brumbold::Ui
