#pragma once

#include <string>

#include "framework/ui/binding/controls/ui_data_storage_node_button.h"

namespace Game {

// A button of the main screen that opens one of the stadium's menus.
class UiDataStorageNodeIdleMenuButton final : public Brumbold::Ui::UiDataStorageNodeButton {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeIdleMenuButton>& type);

  std::string menuId;
};

}  // namespace Game
