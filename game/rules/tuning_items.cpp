#include "game/rules/tuning_items.h"

#include "engine/type/type_builder.h"

namespace Game {

void MetaDataStorageIdleHardCurrencyItem::Describe(
    engine::TypeBuilder<MetaDataStorageIdleHardCurrencyItem>& type) {
  using Row = MetaDataStorageIdleHardCurrencyItem;
  type.Base<MetaDataStorageNodeIdle>();
  type.Member("id", &Row::id);
  type.Member("type1Upgrade", &Row::type1Upgrade);
  type.Member("type1Modifier", &Row::type1Modifier);
  type.Member("type1Id", &Row::type1Id);
  type.Member("type2Upgrade", &Row::type2Upgrade);
  type.Member("type2Modifier", &Row::type2Modifier);
  type.Member("type2Id", &Row::type2Id);
  type.Member("levelList", &Row::levelList);
}
ENGINE_REGISTER_TYPE(MetaDataStorageIdleHardCurrencyItem);

void MetaDataStorageIdleUpgrade::Describe(engine::TypeBuilder<MetaDataStorageIdleUpgrade>& type) {
  using Row = MetaDataStorageIdleUpgrade;
  type.Base<MetaDataStorageNodeIdle>();
  type.Member("cost", &Row::cost);
  type.Member("display", &Row::display);
  type.Member("displayName", &Row::displayName);
}

void MetaDataStorageIdleProduct::Describe(engine::TypeBuilder<MetaDataStorageIdleProduct>& type) {
  using Row = MetaDataStorageIdleProduct;
  type.Base<MetaDataStorageIdleUpgrade>();
  type.Member("value", &Row::value);
  type.Member("displayMultiplier", &Row::displayMultiplier);
  type.Member("nextMilestone", &Row::nextMilestone);
  type.Member("lastMilestone", &Row::lastMilestone);
}
ENGINE_REGISTER_TYPE(MetaDataStorageIdleProduct);

void MetaDataStorageIdleInput3Modifier::Describe(
    engine::TypeBuilder<MetaDataStorageIdleInput3Modifier>& type) {
  using Row = MetaDataStorageIdleInput3Modifier;
  type.Base<MetaDataStorageIdleUpgrade>();
  type.Member("id", &Row::id);
  type.Member("unlockLevel", &Row::unlockLevel);
  type.Member("inputRateCost", &Row::inputRateCost);
  type.Member("inputCapacityCost", &Row::inputCapacityCost);
}
ENGINE_REGISTER_TYPE(MetaDataStorageIdleInput3Modifier);

void MetaDataStorageIdleHardCurrencyItem::Level::Describe(engine::TypeBuilder<Level>& type) {
  type.Member("cost", &Level::cost);
  type.Member("multiplier", &Level::multiplier);
  type.Member("offset", &Level::offset);
}

}  // namespace Game
