#include "game/economy/upgrade_definition.h"

#include "engine/base/errors.h"

namespace Game {

bool UpgradeDefinition::DoublesOutput(int level) const {
  const UpgradeLevel& previous = GetLevel(level - 1);
  const UpgradeLevel& current = GetLevel(level);
  const double gain = current.miscGain + current.valueGain;
  return gain > 0 && gain >= previous.totalMisc + previous.totalValue;
}

float UpgradeDefinition::GetProgressToDoubling(int level) const {
  if (level >= GetMaximumLevel()) {
    return 1;
  }
  int last = level;
  while (last > 0 && !DoublesOutput(last)) {
    --last;
  }
  int next = level + 1;
  while (next < GetMaximumLevel() && !DoublesOutput(next)) {
    ++next;
  }
  return static_cast<float>(level - last) / static_cast<float>(next - last);
}

bool UpgradeDefinition::IsExpensiveDoubling(int level) const {
  constexpr double usualPriceRise = 2;
  if (level < 2 || level > GetMaximumLevel()) {
    return false;
  }
  // Each level contains the price of the next one.
  const double price = GetLevel(level - 1).cost;
  const double previousPrice = GetLevel(level - 2).cost;
  return DoublesOutput(level) && price > previousPrice * usualPriceRise;
}

const UpgradeLevel& UpgradeDefinition::GetLevel(int level) const {
  if (level < 0 || level > GetMaximumLevel()) {
    throw engine::KeyNotFoundError("\"" + id + "\" has no level " + std::to_string(level) + ".");
  }
  return levels[static_cast<std::size_t>(level)];
}

}  // namespace Game
