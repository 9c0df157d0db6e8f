#pragma once

#include <string>
#include <vector>

#include "game/rules/tuning_storage.h"

namespace Game {

// Finds mistakes in the tuning data: missing rows, contradictions, and values that the game can't
// work with. Each complaint names its table and row: "MetaDataStorageIdleWorld, row 2
// (world_harbour): ...".
class TuningCheck {
 public:
  explicit TuningCheck(const MetaDataStorageIdle& storage);

  const std::vector<std::string>& GetProblems() const { return problems_; }
  // Throws InvalidOperationError with all complaints, if there are any.
  void ThrowIfInvalid() const;

 private:
  std::vector<std::string> problems_;
};

}  // namespace Game
