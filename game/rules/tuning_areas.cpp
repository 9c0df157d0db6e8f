#include "game/rules/tuning_areas.h"

#include "engine/type/type_builder.h"

namespace Game {

void MetaDataStorageIdleAreasController::Describe(
    engine::TypeBuilder<MetaDataStorageIdleAreasController>& type) {
  using Row = MetaDataStorageIdleAreasController;
  type.Base<MetaDataStorageNodeIdle>();
  type.Member("areaId", &Row::areaId);
  type.Member("areaClass", &Row::areaClass);
  type.Member("cost", &Row::cost);
  type.Member("valueCostModifier", &Row::valueCostModifier);
  type.Member("rateCostModifier", &Row::rateCostModifier);
  type.Member("capacityCostModifier", &Row::capacityCostModifier);
  type.Member("baseValue", &Row::baseValue);
  type.Member("baseRate", &Row::baseRate);
  type.Member("baseCapacity", &Row::baseCapacity);
  type.Member("queueSize", &Row::queueSize);
  type.Member("trackEarnings", &Row::trackEarnings);
  type.Member("upgradeTable", &Row::upgradeTable);
  type.Member("upgrades", &Row::upgrades);
  type.Member("requiredStand", &Row::requiredStand);
  type.Member("requiredSeats", &Row::requiredSeats);
}
ENGINE_REGISTER_TYPE(MetaDataStorageIdleAreasController);

void MetaDataStorageIdleAreasModifier::Describe(
    engine::TypeBuilder<MetaDataStorageIdleAreasModifier>& type) {
  using Row = MetaDataStorageIdleAreasModifier;
  type.Base<MetaDataStorageNodeIdle>();
  type.Member("areaId", &Row::areaId);
  type.Member("unlockLevel", &Row::unlockLevel);
  type.Member("cost", &Row::cost);
  type.Member("productValueMultiplier", &Row::productValueMultiplier);
  type.Member("productCostMultiplier", &Row::productCostMultiplier);
  type.Member("processingRateMultiplier", &Row::processingRateMultiplier);
  type.Member("processingCostMultiplier", &Row::processingCostMultiplier);
  type.Member("processingCapacity1CostMultiplier", &Row::processingCapacity1CostMultiplier);
  type.Member("processingCapacity2CostMultiplier", &Row::processingCapacity2CostMultiplier);
  type.Member("processingCapacity1Max", &Row::processingCapacity1Max);
  type.Member("processingCapacity2Max", &Row::processingCapacity2Max);
}
ENGINE_REGISTER_TYPE(MetaDataStorageIdleAreasModifier);

void MetaDataStorageIdleBaseballArea::Describe(
    engine::TypeBuilder<MetaDataStorageIdleBaseballArea>& type) {
  using Row = MetaDataStorageIdleBaseballArea;
  type.Base<MetaDataStorageNodeIdle>();
  type.Member("itemId", &Row::itemId);
  type.Member("genericItemId", &Row::genericItemId);
  type.Member("level", &Row::level);
  type.Member("isActiveLevel", &Row::isActiveLevel);
  type.Member("isDefaultState", &Row::isDefaultState);
  type.Member("cost", &Row::cost);
  type.Member("hardCurrencyCost", &Row::hardCurrencyCost);
  type.Member("valueGain", &Row::valueGain);
  type.Member("totalValue", &Row::totalValue);
  type.Member("multiplierGain", &Row::multiplierGain);
  type.Member("amountGain", &Row::amountGain);
  type.Member("totalAmount", &Row::totalAmount);
  type.Member("rateGain", &Row::rateGain);
  type.Member("totalRate", &Row::totalRate);
  type.Member("miscGain", &Row::miscGain);
  type.Member("totalMisc", &Row::totalMisc);
}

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
  type.Member("id", &Row::id);
  type.Member("iap", &Row::iap);
  type.Member("unlockArea", &Row::unlockArea);
  type.Member("currency", &Row::currency);
  type.Member("hardCurrency", &Row::hardCurrency);
}
ENGINE_REGISTER_TYPE(MetaDataStorageIdleSpecialOffer);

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
