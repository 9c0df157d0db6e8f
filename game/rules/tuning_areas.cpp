/*
 * Describes the row types for areas, area modifiers, upgrade levels and special offers to the
 * engine, and maps an area's class to its department. Each Describe names the base type first and
 * then the members of its row type. The upgrade tables share one description: their common base
 * lists the members, and the derived types add none, so each of them is only registered here.
 */
#include "game/rules/tuning_areas.h"

#include "engine/type/type_builder.h"

namespace Game {

void MetaDataStorageIdleAreasController::Describe(
    engine::TypeBuilder<MetaDataStorageIdleAreasController>& type) {
  using Row = MetaDataStorageIdleAreasController;
  type.Base<MetaDataStorageNodeIdle>();
  // A member that is added to the class must be added to this list too, or the type's description
  // lacks it.
  ENGINE_MEMBERS(Row, areaId, areaClass, cost, valueCostModifier, rateCostModifier,
                 capacityCostModifier, baseValue, baseRate, baseCapacity, queueSize, trackEarnings,
                 upgradeTable, upgrades, requiredStand, requiredSeats);
}
ENGINE_REGISTER_TYPE(MetaDataStorageIdleAreasController);

void MetaDataStorageIdleAreasModifier::Describe(
    engine::TypeBuilder<MetaDataStorageIdleAreasModifier>& type) {
  using Row = MetaDataStorageIdleAreasModifier;
  type.Base<MetaDataStorageNodeIdle>();
  ENGINE_MEMBERS(Row, areaId, unlockLevel, cost, productValueMultiplier, productCostMultiplier,
                 processingRateMultiplier, processingCostMultiplier,
                 processingCapacity1CostMultiplier, processingCapacity2CostMultiplier,
                 processingCapacity1Max, processingCapacity2Max);
}
ENGINE_REGISTER_TYPE(MetaDataStorageIdleAreasModifier);

void MetaDataStorageIdleBaseballArea::Describe(
    engine::TypeBuilder<MetaDataStorageIdleBaseballArea>& type) {
  using Row = MetaDataStorageIdleBaseballArea;
  type.Base<MetaDataStorageNodeIdle>();
  ENGINE_MEMBERS(Row, itemId, genericItemId, level, isActiveLevel, isDefaultState, cost,
                 hardCurrencyCost, valueGain, totalValue, multiplierGain, amountGain, totalAmount,
                 rateGain, totalRate, miscGain, totalMisc);
}

// The six tables of levels have the same members but are types of their own, because an area's
// `upgradeTable` picks its table by the type's name.
ENGINE_REGISTER_TYPE(MetaDataStorageIdleBaseballAreaSouthStand);

ENGINE_REGISTER_TYPE(MetaDataStorageIdleBaseballAreaWestStand);

ENGINE_REGISTER_TYPE(MetaDataStorageIdleBaseballAreaEastStand);

ENGINE_REGISTER_TYPE(MetaDataStorageIdleBaseballAreaNorthStand);

ENGINE_REGISTER_TYPE(MetaDataStorageIdleBaseballAreaWestStores);

ENGINE_REGISTER_TYPE(MetaDataStorageIdleBaseballAreaTrainingFacility);

void MetaDataStorageIdleSpecialOffer::Describe(
    engine::TypeBuilder<MetaDataStorageIdleSpecialOffer>& type) {
  using Row = MetaDataStorageIdleSpecialOffer;
  type.Base<MetaDataStorageNodeIdle>();
  // `unlockArea` is optional and has no value by default, which stands for an offer that unlocks
  // no area.
  ENGINE_MEMBERS(Row, id, iap, unlockArea, currency, hardCurrency);
}
ENGINE_REGISTER_TYPE(MetaDataStorageIdleSpecialOffer);

// Vendors, for example, belong to DepartmentId::Food. A new AreaClass gets None until it has a
// case here.
DepartmentId MetaDataStorageIdleAreasController::GetDepartment() const {
  switch (areaClass) {
    case AreaClass::Area_Stand:
      return DepartmentId::Stands;
    case AreaClass::Area_Store:
      return DepartmentId::Stores;
    case AreaClass::Area_Vendor:
      return DepartmentId::Food;
    case AreaClass::Area_Training:
      break;
  }
  return DepartmentId::None;
}

}  // namespace Game
