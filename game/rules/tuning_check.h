#pragma once

#include <string>
#include <vector>

#include "game/rules/tuning_storage.h"

namespace Game {

// What is missing in the tuning data, or contradicts itself or what the game relies on. Each
// complaint names its table and row: "MetaDataStorageIdleWorld, row 2 (world_harbour): ...".
class TuningCheck {
 public:
  explicit TuningCheck(const MetaDataStorageIdle& storage);

  const std::vector<std::string>& GetComplaints() const { return complaints_; }
  // An invalid-operation error with all complaints, if there are any.
  void RequireSound() const;

 private:
  std::vector<std::string> complaints_;
};

}  // namespace Game
