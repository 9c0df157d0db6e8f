/*
 * Looks up one level of an upgrade: with three levels, 0 to 2 succeed and 3 throws
 * KeyNotFoundError.
 */
#include "game/economy/upgrade_definition.h"

#include "engine/base/errors.h"

namespace Game {

const UpgradeLevel& UpgradeDefinition::GetLevel(int level) const {
  if (level < 0 || level > GetMaximumLevel()) {
    throw engine::KeyNotFoundError("\"" + id + "\" has no level " + std::to_string(level) + ".");
  }
  return levels[static_cast<std::size_t>(level)];
}

}  // namespace Game
