/*
 * Describes the rows of gem items and production-line upgrades to the engine's type system. Each
 * Describe lists only the members that its own class declares and names the direct base class for
 * the rest, so a member added to a class must also be added to its list here.
 */
#include "game/rules/tuning_items.h"

#include "engine/type/type_builder.h"

namespace Game {

void MetaDataStorageIdleHardCurrencyItem::Describe(
    engine::TypeBuilder<MetaDataStorageIdleHardCurrencyItem>& type) {
  using Row = MetaDataStorageIdleHardCurrencyItem;
  type.Base<MetaDataStorageNodeIdle>();
  ENGINE_MEMBERS(Row, id, type1Upgrade, type1Modifier, type1Id, type2Upgrade, type2Modifier,
                 type2Id, levelList);
}
ENGINE_REGISTER_TYPE(MetaDataStorageIdleHardCurrencyItem);

// This type isn't registered, unlike the rows derived from it, because it serves only as their
// base class.
void MetaDataStorageIdleUpgrade::Describe(engine::TypeBuilder<MetaDataStorageIdleUpgrade>& type) {
  using Row = MetaDataStorageIdleUpgrade;
  type.Base<MetaDataStorageNodeIdle>();
  ENGINE_MEMBERS(Row, cost, display, displayName);
}

void MetaDataStorageIdleProduct::Describe(engine::TypeBuilder<MetaDataStorageIdleProduct>& type) {
  using Row = MetaDataStorageIdleProduct;
  type.Base<MetaDataStorageIdleUpgrade>();
  ENGINE_MEMBERS(Row, value, displayMultiplier, nextMilestone, lastMilestone);
}
ENGINE_REGISTER_TYPE(MetaDataStorageIdleProduct);

void MetaDataStorageIdleInput3Modifier::Describe(
    engine::TypeBuilder<MetaDataStorageIdleInput3Modifier>& type) {
  using Row = MetaDataStorageIdleInput3Modifier;
  type.Base<MetaDataStorageIdleUpgrade>();
  ENGINE_MEMBERS(Row, id, unlockLevel, inputRateCost, inputCapacityCost);
}
ENGINE_REGISTER_TYPE(MetaDataStorageIdleInput3Modifier);

// Level is the element type of levelList and not a row of its own, so it names no base class.
void MetaDataStorageIdleHardCurrencyItem::Level::Describe(engine::TypeBuilder<Level>& type) {
  ENGINE_MEMBERS(Level, cost, multiplier, offset);
}

}  // namespace Game
