#pragma once

#include <string>
#include <vector>

namespace Game {

// One level of an upgrade: the price of the next level, what this level adds, and the totals of all
// levels up to this one.
struct UpgradeLevel {
  double cost = 0;
  double valueGain = 0;
  double capacityGain = 0;
  double rateGain = 0;
  double miscGain = 0;
  double totalValue = 0;
  double totalCapacity = 0;
  double totalRate = 0;
  double totalMisc = 0;
  // For skills: by how much this level improves the team member's performance in matches. For
  // example, 0.5 means 50 % better.
  float modifier = 0;
};

// An upgrade with all its levels, starting at level 0.
struct UpgradeDefinition {
  std::string id;
  // Similar upgrades of different areas have the same generic ID.
  std::string genericId;
  std::vector<UpgradeLevel> levels;
  int defaultLevel = 0;

  int GetMaximumLevel() const { return static_cast<int>(levels.size()) - 1; }
  // Throws KeyNotFoundError if there is no such level.
  const UpgradeLevel& GetLevel(int level) const;
};

}  // namespace Game
