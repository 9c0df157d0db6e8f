#pragma once

#include <string>

#include "framework/ui/binding/texts/ui_data_storage_node_application_text.h"

namespace Game {

// The version text, which players quote when they report problems. It also shows which experiment
// they are in.
class UiDataStorageNodeIdleVersionText final : public Brumbold::Ui::UiDataStorageNodeVersionText {
 public:
  ENGINE_BASES(UiDataStorageNodeIdleVersionText, Brumbold::Ui::UiDataStorageNodeVersionText);

 protected:
  // Returns the ID of the player's experiment, which is appended to the version. Empty for players
  // in a control group.
  std::string GetSuffix() const override;
};

}  // namespace Game
