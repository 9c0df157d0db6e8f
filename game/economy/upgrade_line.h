#pragma once

#include <string>
#include <vector>

namespace Game {

// One level of an upgrade: the price of the next one, what this one adds, and the sums up to here.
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
  // Of a skill: by how much the level betters it.
  float modifier = 0;
};

// An upgrade with its levels, from 0 on.
struct UpgradeLine {
  std::string id;
  // Shared by like upgrades of several areas.
  std::string genericId;
  std::vector<UpgradeLevel> levels;
  int defaultLevel = 0;

  int GetMaximumLevel() const { return static_cast<int>(levels.size()) - 1; }
  // A level that does not exist raises a key-not-found error.
  const UpgradeLevel& GetLevel(int level) const;
};

}  // namespace Game
