#include "game/rules/tuning_worlds.h"

#include "engine/type/type_builder.h"

namespace Game {

void MetaDataStorageIdleModifier::Describe(engine::TypeBuilder<MetaDataStorageIdleModifier>& type) {
  using Row = MetaDataStorageIdleModifier;
  type.Base<MetaDataStorageNodeIdle>();
  type.Member("unlockLevel", &Row::unlockLevel);
  type.Member("inputRateMultiplier", &Row::inputRateMultiplier);
  type.Member("inputRateCostMultiplier", &Row::inputRateCostMultiplier);
  type.Member("inputCapacity1CostMultiplier", &Row::inputCapacity1CostMultiplier);
  type.Member("inputCapacity2CostMultiplier", &Row::inputCapacity2CostMultiplier);
  type.Member("productValueMultiplier", &Row::productValueMultiplier);
  type.Member("productCostMultiplier", &Row::productCostMultiplier);
  type.Member("processingRateMultiplier", &Row::processingRateMultiplier);
  type.Member("processingCostMultiplier", &Row::processingCostMultiplier);
  type.Member("processingCapacity1CostMultiplier", &Row::processingCapacity1CostMultiplier);
  type.Member("processingCapacity2CostMultiplier", &Row::processingCapacity2CostMultiplier);
  type.Member("outputRateMultiplier", &Row::outputRateMultiplier);
  type.Member("outputRateCostMultiplier", &Row::outputRateCostMultiplier);
  type.Member("outputCapacity1CostMultiplier", &Row::outputCapacity1CostMultiplier);
  type.Member("outputCapacity2CostMultiplier", &Row::outputCapacity2CostMultiplier);
  type.Member("deliveryRateMultiplier", &Row::deliveryRateMultiplier);
  type.Member("deliveryRateCostMultiplier", &Row::deliveryRateCostMultiplier);
  type.Member("deliveryCapacity1CostMultiplier", &Row::deliveryCapacity1CostMultiplier);
  type.Member("deliveryCapacity2CostMultiplier", &Row::deliveryCapacity2CostMultiplier);
}

void MetaDataStorageIdleWorld::Describe(engine::TypeBuilder<MetaDataStorageIdleWorld>& type) {
  using Row = MetaDataStorageIdleWorld;
  type.Base<MetaDataStorageIdleModifier>();
  type.Member("world", &Row::world);
  type.Member("id", &Row::id);
  type.Member("unlockDependency", &Row::unlockDependency);
  type.Member("unlockCost", &Row::unlockCost);
  type.Member("currencyPrefix", &Row::currencyPrefix);
  type.Member("currencySuffix", &Row::currencySuffix);
  type.Member("hardCurrencyPrefix", &Row::hardCurrencyPrefix);
  type.Member("initialCurrency", &Row::initialCurrency);
  type.Member("initialHardCurrency", &Row::initialHardCurrency);
}
ENGINE_REGISTER_TYPE(MetaDataStorageIdleWorld);

void MetaDataStorageIdleZone::Describe(engine::TypeBuilder<MetaDataStorageIdleZone>& type) {
  using Row = MetaDataStorageIdleZone;
  type.Base<MetaDataStorageIdleModifier>();
  type.Member("cost", &Row::cost);
}
ENGINE_REGISTER_TYPE(MetaDataStorageIdleZone);

}  // namespace Game
