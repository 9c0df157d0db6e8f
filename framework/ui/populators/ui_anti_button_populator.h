/*
 * Binds an AntiButton to a UiDataStorageNodeAntiButton by way of BoundPopulator. Refresh is empty,
 * so a refresh leaves the element untouched and any binding work belongs in Setup.
 */
#pragma once

#include "framework/ui/populators/bound_populator.h"
#include "framework/ui/populators/ui_data_storage_node_button.h"
#include "framework/ui/toolkit/anti_button.h"

namespace Brumbold::Ui {

class UiAntiButtonPopulator final : public BoundPopulator<UiDataStorageNodeAntiButton> {
 public:
  static void Describe(engine::TypeBuilder<UiAntiButtonPopulator>& type);

 protected:
  bool Setup() override;
  void Refresh() override {}

 private:
  engine::Ref<AntiButton> antiButton_;
};

}  // namespace Brumbold::Ui
