/*
 * Describes the rows of worlds and zones to the type system. Both build on
 * MetaDataStorageIdleModifier, which holds the unlock level and the multipliers for each stage of
 * production, so a change to its list affects the two tables at once.
 */
#include "game/rules/tuning_worlds.h"

#include "engine/type/type_builder.h"

namespace Game {

// Not registered, because only the rows derived from it are registered by name.
void MetaDataStorageIdleModifier::Describe(engine::TypeBuilder<MetaDataStorageIdleModifier>& type) {
  using Row = MetaDataStorageIdleModifier;
  type.Base<MetaDataStorageNodeIdle>();
  ENGINE_MEMBERS(Row, unlockLevel, inputRateMultiplier, inputRateCostMultiplier,
                 inputCapacity1CostMultiplier, inputCapacity2CostMultiplier, productValueMultiplier,
                 productCostMultiplier, processingRateMultiplier, processingCostMultiplier,
                 processingCapacity1CostMultiplier, processingCapacity2CostMultiplier,
                 outputRateMultiplier, outputRateCostMultiplier, outputCapacity1CostMultiplier,
                 outputCapacity2CostMultiplier, deliveryRateMultiplier, deliveryRateCostMultiplier,
                 deliveryCapacity1CostMultiplier, deliveryCapacity2CostMultiplier);
}

// The base class supplies unlockLevel and the multipliers, so they must not be listed again here.
void MetaDataStorageIdleWorld::Describe(engine::TypeBuilder<MetaDataStorageIdleWorld>& type) {
  using Row = MetaDataStorageIdleWorld;
  type.Base<MetaDataStorageIdleModifier>();
  ENGINE_MEMBERS(Row, world, id, unlockDependency, unlockCost, currencyPrefix, currencySuffix,
                 hardCurrencyPrefix, initialCurrency, initialHardCurrency);
}
ENGINE_REGISTER_TYPE(MetaDataStorageIdleWorld);

// A zone adds only its cost to the inherited members. It has no currency settings, unlike a world.
void MetaDataStorageIdleZone::Describe(engine::TypeBuilder<MetaDataStorageIdleZone>& type) {
  using Row = MetaDataStorageIdleZone;
  type.Base<MetaDataStorageIdleModifier>();
  ENGINE_MEMBERS(Row, cost);
}
ENGINE_REGISTER_TYPE(MetaDataStorageIdleZone);

}  // namespace Game
