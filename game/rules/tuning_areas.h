#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/rules/area_id.h"
#include "game/rules/tuning_storage.h"

namespace Game {

// An area of the stadium.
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
  // How long the fans' activities in this area take without upgrades, in seconds. In the training
  // area, this is the time that it takes to earn a skill point.
  double baseRate = 1;
  // The area's capacity without upgrades. In the training area, this is the number of skill points
  // that can wait to be spent.
  double baseCapacity = 0;
  int queueSize = 0;
  // Whether the area counts in estimates of what the stadium earns.
  bool trackEarnings = false;
  // `upgradeTable` is the name of the table with the levels of the area's upgrades, such as
  // "MetaDataStorageIdleBaseballAreaWestStand". Several areas may share a table, so `upgrades`
  // lists the upgrades that this area has.
  std::string upgradeTable;
  std::vector<std::string> upgrades;
  // The stand, and the block of seats in it, that must be built before this area can be opened.
  AreaId requiredStand = noArea;
  std::string requiredSeats;
};

// One row for each area. The BuildingMenu shows the buildings in the order of these rows. The game
// doesn't use the prices and multipliers here.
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

// One level of an upgrade. All levels of an upgrade must be in consecutive rows, starting with
// level 0.
class MetaDataStorageIdleBaseballArea : public MetaDataStorageNodeIdle {
 public:
  static void Describe(engine::TypeBuilder<MetaDataStorageIdleBaseballArea>& type);

  std::string GetDisplayName(int /*index*/, const List& /*nodeList*/) const override {
    return itemId;
  }

  std::string itemId;
  // Similar upgrades of different areas have the same ID here, and share their description.
  std::string genericItemId;
  int level = 0;
  // Whether the upgrade has this level. If not, the game ignores this row of the table.
  bool isActiveLevel = false;
  // Whether the player has this level from the start.
  bool isDefaultState = false;
  double cost = 0;
  double hardCurrencyCost = 0;
  // The gains are what this level adds. The totals are the sums of all levels up to this one.
  double valueGain = 0;
  double totalValue = 0;
  double multiplierGain = 0;
  double amountGain = 0;
  double totalAmount = 0;
  double rateGain = 0;
  double totalRate = 0;
  // The seats that this level adds, and the seats of all levels up to this one. Only used for
  // stands.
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

// Used by all stores, not only by those in the west.
class MetaDataStorageIdleBaseballAreaWestStores final : public MetaDataStorageIdleBaseballArea {
 public:
  ENGINE_BASES(MetaDataStorageIdleBaseballAreaWestStores, MetaDataStorageIdleBaseballArea);
};

class MetaDataStorageIdleBaseballAreaTrainingFacility final
    : public MetaDataStorageIdleBaseballArea {
 public:
  ENGINE_BASES(MetaDataStorageIdleBaseballAreaTrainingFacility, MetaDataStorageIdleBaseballArea);
};

// A special offer for real money. It contains coins and gems, and may unlock an area.
class MetaDataStorageIdleSpecialOffer final : public MetaDataStorageNodeIdle {
 public:
  static void Describe(engine::TypeBuilder<MetaDataStorageIdleSpecialOffer>& type);

  std::string GetDisplayName(int /*index*/, const List& /*nodeList*/) const override { return id; }

  std::optional<AreaId> GetUnlockArea() const { return unlockArea; }

  std::string id;
  // The ID of the product in the app store.
  std::string iap;
  std::optional<AreaId> unlockArea;
  double currency = 0;
  double hardCurrency = 0;
};

}  // namespace Game
