#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/rules/area_id.h"
#include "game/rules/tuning_storage.h"

namespace Game {

// An area. BUILD lists the areas by their prices.
class MetaDataStorageIdleAreasController final : public MetaDataStorageNodeIdle {
 public:
  static void Describe(engine::TypeBuilder<MetaDataStorageIdleAreasController>& type);

  std::string GetDisplayName(int /*index*/, const List& /*nodeList*/) const override {
    return engine::GetEnumerationName(areaId);
  }

  DepartmentId GetDepartment() const;

  AreaId areaId = noArea;
  AreaClass areaClass = AreaClass::Area_Stand;
  double cost = 1;
  float valueCostModifier = 1;
  float rateCostModifier = 1;
  float capacityCostModifier = 1;
  double baseValue = 0;
  // Of the training area: seconds for a skill point.
  double baseRate = 1;
  // Of the training area: the most skill points that wait.
  double baseCapacity = 0;
  int queueSize = 0;
  // Counts among the estimated earnings.
  bool trackEarnings = false;
  // The row class with the levels of its upgrades, and which of them it has. Areas may share one.
  std::string upgradeTable;
  std::vector<std::string> upgrades;
  // The stand and the block of seats that must be there before this area can open.
  AreaId requiredStand = noArea;
  std::string requiredSeats;
};

// How an area's values and prices differ from the common ones. From a building's menu the player
// turns to the next building in the order of these rows.
class MetaDataStorageIdleAreasModifier final : public MetaDataStorageNodeIdle {
 public:
  static void Describe(engine::TypeBuilder<MetaDataStorageIdleAreasModifier>& type);

  std::string GetDisplayName(int /*index*/, const List& /*nodeList*/) const override {
    return engine::GetEnumerationName(areaId);
  }

  AreaId areaId = noArea;
  int unlockLevel = 0;
  double cost = 1;
  double productValueMultiplier = 1;
  double productCostMultiplier = 1;
  double processingRateMultiplier = 1;
  double processingCostMultiplier = 1;
  double processingCapacity1CostMultiplier = 1;
  double processingCapacity2CostMultiplier = 1;
  int processingCapacity1Max = 1;
  int processingCapacity2Max = 1;
};

// One level of an upgrade. The rows of an upgrade follow each other, from level 0 on.
class MetaDataStorageIdleBaseballArea : public MetaDataStorageNodeIdle {
 public:
  static void Describe(engine::TypeBuilder<MetaDataStorageIdleBaseballArea>& type);

  std::string GetDisplayName(int /*index*/, const List& /*nodeList*/) const override {
    return itemId;
  }

  std::string itemId;
  // The same for like upgrades of several areas, which share their texts.
  std::string genericItemId;
  int level = 0;
  // Ends the upgrade's levels when it is off.
  bool isActiveLevel = false;
  // The player has this level from the start.
  bool isDefaultState = false;
  double cost = 0;
  double hardCurrencyCost = 0;
  // Each quantity has what this level adds, and the sum up to here.
  double valueGain = 0;
  double totalValue = 0;
  double multiplierGain = 0;
  double amountGain = 0;
  double totalAmount = 0;
  double rateGain = 0;
  double totalRate = 0;
  // Of a stand: seats.
  double miscGain = 0;
  double totalMisc = 0;
};

class MetaDataStorageIdleBaseballAreaSouthStand final : public MetaDataStorageIdleBaseballArea {
 public:
  ENGINE_BASES(MetaDataStorageIdleBaseballAreaSouthStand, MetaDataStorageIdleBaseballArea);
};

class MetaDataStorageIdleBaseballAreaWestStand final : public MetaDataStorageIdleBaseballArea {
 public:
  ENGINE_BASES(MetaDataStorageIdleBaseballAreaWestStand, MetaDataStorageIdleBaseballArea);
};

class MetaDataStorageIdleBaseballAreaEastStand final : public MetaDataStorageIdleBaseballArea {
 public:
  ENGINE_BASES(MetaDataStorageIdleBaseballAreaEastStand, MetaDataStorageIdleBaseballArea);
};

class MetaDataStorageIdleBaseballAreaNorthStand final : public MetaDataStorageIdleBaseballArea {
 public:
  ENGINE_BASES(MetaDataStorageIdleBaseballAreaNorthStand, MetaDataStorageIdleBaseballArea);
};

// Of all stores.
class MetaDataStorageIdleBaseballAreaWestStores final : public MetaDataStorageIdleBaseballArea {
 public:
  ENGINE_BASES(MetaDataStorageIdleBaseballAreaWestStores, MetaDataStorageIdleBaseballArea);
};

class MetaDataStorageIdleBaseballAreaTrainingFacility final
    : public MetaDataStorageIdleBaseballArea {
 public:
  ENGINE_BASES(MetaDataStorageIdleBaseballAreaTrainingFacility, MetaDataStorageIdleBaseballArea);
};

// An offer of the store. Its owner gets the money, and has the area without unlocking it.
class MetaDataStorageIdleSpecialOffer final : public MetaDataStorageNodeIdle {
 public:
  static void Describe(engine::TypeBuilder<MetaDataStorageIdleSpecialOffer>& type);

  std::string GetDisplayName(int /*index*/, const List& /*nodeList*/) const override { return id; }

  std::optional<AreaId> GetUnlockArea() const { return unlockArea; }

  std::string id;
  // The product in the store.
  std::string iap;
  std::optional<AreaId> unlockArea;
  double currency = 0;
  double hardCurrency = 0;
};

}  // namespace Game
