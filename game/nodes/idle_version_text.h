#pragma once

#include <string>

#include "framework/ui/binding/texts/ui_data_storage_node_application_text.h"

namespace Game {

// The version that players report: it tells their experiment, too.
class UiDataStorageNodeIdleVersionText final : public Brumbold::Ui::UiDataStorageNodeVersionText {
 public:
  ENGINE_BASES(UiDataStorageNodeIdleVersionText, Brumbold::Ui::UiDataStorageNodeVersionText);

 protected:
  // Nothing in a control group.
  std::string GetSuffix() const override;
};

}  // namespace Game
