#pragma once

#include <string>

#include "game/rules/tuning_storage.h"

namespace Game {

// Multipliers for prices and values in one part of the game, such as a world or a zone. They have
// no effect in this game.
class MetaDataStorageIdleModifier : public MetaDataStorageNodeIdle {
 public:
  static void Describe(engine::TypeBuilder<MetaDataStorageIdleModifier>& type);

  int unlockLevel = 0;
  double inputRateMultiplier = 1;
  double inputRateCostMultiplier = 1;
  double inputCapacity1CostMultiplier = 1;
  double inputCapacity2CostMultiplier = 1;
  double productValueMultiplier = 1;
  double productCostMultiplier = 1;
  double processingRateMultiplier = 1;
  double processingCostMultiplier = 1;
  double processingCapacity1CostMultiplier = 1;
  double processingCapacity2CostMultiplier = 1;
  double outputRateMultiplier = 1;
  double outputRateCostMultiplier = 1;
  double outputCapacity1CostMultiplier = 1;
  double outputCapacity2CostMultiplier = 1;
  double deliveryRateMultiplier = 1;
  double deliveryRateCostMultiplier = 1;
  double deliveryCapacity1CostMultiplier = 1;
  double deliveryCapacity2CostMultiplier = 1;
};

// A world is a stadium with its own money, areas and cards. Saved games refer to it by its number.
class MetaDataStorageIdleWorld final : public MetaDataStorageIdleModifier {
 public:
  static void Describe(engine::TypeBuilder<MetaDataStorageIdleWorld>& type);

  std::string GetDisplayName(int /*index*/, const List& /*nodeList*/) const override {
    return world;
  }

  std::string world;
  std::string id;
  // The name of the area that must be unlocked before this world.
  std::string unlockDependency;
  double unlockCost = 0;
  std::string currencyPrefix = "$";
  std::string currencySuffix;
  std::string hardCurrencyPrefix = "£";
  double initialCurrency = 0;
  double initialHardCurrency = 0;
};

class MetaDataStorageIdleZone final : public MetaDataStorageIdleModifier {
 public:
  static void Describe(engine::TypeBuilder<MetaDataStorageIdleZone>& type);

  std::string GetDisplayName(int index, const List& /*nodeList*/) const override {
    return "Zone " + std::to_string(index);
  }

  double cost = 0;
};

}  // namespace Game
