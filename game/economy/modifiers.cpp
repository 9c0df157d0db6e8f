/*
 * Finds the factors and offsets that change an upgrade's price, speed, value or capacity. They
 * come from two sources. For worlds and zones, a table maps the upgrade to a member of the tuning
 * data row, which is then read from the world's or zone's row. For hard-currency items, FindItems
 * searches the tuning data for items with a matching effect, and HardCurrencyItems supplies the
 * numbers of their current levels. Nothing is cached here, so a new item level counts at the next
 * call.
 */
#include "game/economy/modifiers.h"

#include <optional>
#include <string>

#include "game/economy/hard_currency_items.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/worlds.h"
#include "game/economy/zones.h"

namespace Game {

namespace {

using Row = MetaDataStorageIdleModifier;
using RowMember = double Row::*;

// Ties an upgrade to its price modifier and to the row members that scale it. Pointers to members
// let one table serve the rows of all worlds and zones.
struct UpgradeModifiers {
  IdleUpgrade upgrade;
  IdleModifier costModifier;
  // The members of a tuning data row that multiply the upgrade's price and the speed that it
  // improves. nullptr if the row has no such multiplier.
  RowMember costMultiplier;
  RowMember rateMultiplier;
};

// The order doesn't matter, because FindModifiers compares the upgrades. An upgrade that is
// missing here has neither a price modifier nor multipliers, and asking for them throws.
constexpr UpgradeModifiers upgradeModifiers[] = {
    {IdleUpgrade::InputRate, IdleModifier::InputRateCost, &Row::inputRateCostMultiplier,
     &Row::inputRateMultiplier},
    {IdleUpgrade::InputCapacity1, IdleModifier::InputCapacity1Cost,
     &Row::inputCapacity1CostMultiplier, nullptr},
    {IdleUpgrade::Input3Rate, IdleModifier::Input3RateCost, nullptr, nullptr},
    {IdleUpgrade::Input3Capacity1, IdleModifier::Input3Capacity1Cost, nullptr, nullptr},
    {IdleUpgrade::Input3Modifier, IdleModifier::Input3ModifierCost, nullptr, nullptr},
    {IdleUpgrade::Product, IdleModifier::ProductCost, &Row::productCostMultiplier, nullptr},
    {IdleUpgrade::ProcessingRate, IdleModifier::ProcessingRateCost, &Row::processingCostMultiplier,
     &Row::processingRateMultiplier},
    {IdleUpgrade::ProcessingCapacity1, IdleModifier::ProcessingCapacity1Cost,
     &Row::processingCapacity1CostMultiplier, nullptr},
    {IdleUpgrade::ProcessingCapacity2, IdleModifier::ProcessingCapacity2Cost,
     &Row::processingCapacity2CostMultiplier, nullptr},
    {IdleUpgrade::InputCapacity2, IdleModifier::InputCapacity2Cost,
     &Row::inputCapacity2CostMultiplier, nullptr},
    {IdleUpgrade::OutputRate, IdleModifier::OutputRateCost, &Row::outputRateCostMultiplier,
     &Row::outputRateMultiplier},
    {IdleUpgrade::OutputCapacity1, IdleModifier::OutputCapacity1Cost,
     &Row::outputCapacity1CostMultiplier, nullptr},
    {IdleUpgrade::OutputCapacity2, IdleModifier::OutputCapacity2Cost,
     &Row::outputCapacity2CostMultiplier, nullptr},
    {IdleUpgrade::DeliveryRate, IdleModifier::DeliveryRateCost, &Row::deliveryRateCostMultiplier,
     &Row::deliveryRateMultiplier},
    {IdleUpgrade::DeliveryCapacity1, IdleModifier::DeliveryCapacity1Cost,
     &Row::deliveryCapacity1CostMultiplier, nullptr},
    {IdleUpgrade::DeliveryCapacity2, IdleModifier::DeliveryCapacity2Cost,
     &Row::deliveryCapacity2CostMultiplier, nullptr}};

const UpgradeModifiers& FindModifiers(IdleUpgrade upgrade) {
  for (const UpgradeModifiers& modifiers : upgradeModifiers) {
    if (modifiers.upgrade == upgrade) {
      return modifiers;
    }
  }
  // This differs from a nullptr member in the table: there, the upgrade is known, and the callers
  // decide what the gap means.
  throw engine::NotImplementedError("No modifier for: " + engine::GetEnumerationName(upgrade));
}

using ItemRow = MetaDataStorageIdleHardCurrencyItem;

// A hard-currency item can have two effects. `first` and `second` tell whether the first and the
// second effect change a certain value, such as "walkspeed".
struct MatchingEffects {
  bool first;
  bool second;
};

MatchingEffects FindMatchingEffects(const ItemRow& item, IdleUpgrade upgrade) {
  return {item.GetType1Upgrade() == upgrade, item.GetType2Upgrade() == upgrade};
}

MatchingEffects FindMatchingEffects(const ItemRow& item, IdleModifier modifier) {
  return {item.GetType1Modifier() == modifier, item.GetType2Modifier() == modifier};
}

// A name only counts if its getter returned true, so an effect without an identifier never
// matches.
MatchingEffects FindMatchingEffects(const ItemRow& item, std::string_view identifier) {
  std::string first;
  std::string second;
  const bool hasFirst = item.GetType1Identifier(first);
  const bool hasSecond = item.GetType2Identifier(second);
  return {hasFirst && first == identifier, hasSecond && second == identifier};
}

// The item that changes a certain value with its first effect, and the one that does so with its
// second effect. nullptr if there is no such item.
struct MatchingItems {
  // These point to the items in the tuning data's list and own nothing, so don't keep them longer
  // than the list.
  const HardCurrencyItems::Item* byFirstEffect = nullptr;
  const HardCurrencyItems::Item* bySecondEffect = nullptr;
};

// The type of the key chooses the overload of FindMatchingEffects: an upgrade, a modifier or an
// identifier.
template <typename Key>
MatchingItems FindItems(const TuningTables& tables, const Key& key) {
  MatchingItems found;
  for (const HardCurrencyItems::Item& item : tables.GetHardCurrencyItemList()) {
    const MatchingEffects matching = FindMatchingEffects(*item, key);
    // If several items match, the first in the tuning data counts.
    if (matching.first && found.byFirstEffect == nullptr) {
      found.byFirstEffect = &item;
    }
    // The two searches are independent, so one item can be found for both effects. Its number then
    // counts twice.
    if (matching.second && found.bySecondEffect == nullptr) {
      found.bySecondEffect = &item;
    }
  }
  return found;
}

template <typename Key>
double GetMultiplier(const TuningTables& tables, const HardCurrencyItems& items, const Key& key) {
  const MatchingItems found = FindItems(tables, key);
  const auto getMultiplier = [&](const HardCurrencyItems::Item* item) {
    return item != nullptr ? items.GetHardCurrencyItemMultiplier(*item) : 1;
  };
  // A missing item counts as 1 and changes nothing. Multipliers of 2 and 1.5 give 3, and a single
  // item with 1.5 that matches with both effects gives 2.25.
  return getMultiplier(found.byFirstEffect) * getMultiplier(found.bySecondEffect);
}

template <typename Key>
double GetOffset(const TuningTables& tables, const HardCurrencyItems& items, const Key& key) {
  const MatchingItems found = FindItems(tables, key);
  const auto getOffset = [&](const HardCurrencyItems::Item* item) {
    return item != nullptr ? items.GetHardCurrencyItemOffset(*item) : 0;
  };
  // Offsets are added, so a missing item counts as 0: 2 and 3 give 5, and 2 alone stays 2.
  return getOffset(found.byFirstEffect) + getOffset(found.bySecondEffect);
}

}  // namespace

double Modifiers::GetModifierRateMuliplier(IdleUpgrade upgrade,
                                           const MetaDataStorageIdleModifier& modifier) const {
  const RowMember multiplier = FindModifiers(upgrade).rateMultiplier;
  // A speed can't be read for an upgrade that has none, such as Product, so this is an error,
  // unlike a missing price multiplier.
  if (multiplier == nullptr) {
    throw engine::InvalidOperationError("Cannot get the rate multiplier for: " +
                                        engine::GetEnumerationName(upgrade));
  }
  return modifier.*multiplier;
}

double Modifiers::GetModifierValueMuliplier(IdleUpgrade upgrade,
                                            const MetaDataStorageIdleModifier& modifier) const {
  if (upgrade != IdleUpgrade::Product) {
    throw engine::InvalidOperationError("Cannot get the value multiplier for: " +
                                        engine::GetEnumerationName(upgrade));
  }
  return modifier.productValueMultiplier;
}

double Modifiers::GetModifierCostMuliplier(IdleUpgrade upgrade,
                                           const MetaDataStorageIdleModifier& modifier) const {
  const RowMember multiplier = FindModifiers(upgrade).costMultiplier;
  // Without its own multiplier, the price stays as it is. Input3Rate, for example, always gets 1
  // here.
  return multiplier != nullptr ? modifier.*multiplier : 1;
}

double Modifiers::GetWorldRateMuliplier(IdleUpgrade upgrade, int world) const {
  // A world's row is read as a MetaDataStorageIdleModifier, like a zone's, so the same functions
  // serve both.
  return GetModifierRateMuliplier(upgrade, *worlds_.GetWorld(world));
}

double Modifiers::GetWorldValueMuliplier(IdleUpgrade upgrade, int world) const {
  return GetModifierValueMuliplier(upgrade, *worlds_.GetWorld(world));
}

double Modifiers::GetWorldCostMuliplier(IdleUpgrade upgrade, int world) const {
  return GetModifierCostMuliplier(upgrade, *worlds_.GetWorld(world));
}

double Modifiers::GetZoneRateMuliplier(IdleUpgrade upgrade, int zone) const {
  // Without zones, GetZone isn't called, and the upgrade isn't checked either: the result is 1
  // even for an upgrade that would throw otherwise.
  return tables_.HasZones() ? GetModifierRateMuliplier(upgrade, *zones_.GetZone(zone)) : 1;
}

double Modifiers::GetZoneValueMuliplier(IdleUpgrade upgrade, int zone) const {
  return tables_.HasZones() ? GetModifierValueMuliplier(upgrade, *zones_.GetZone(zone)) : 1;
}

double Modifiers::GetZoneCostMuliplier(IdleUpgrade upgrade, int zone) const {
  return tables_.HasZones() ? GetModifierCostMuliplier(upgrade, *zones_.GetZone(zone)) : 1;
}

IdleModifier Modifiers::GetValueModifier(IdleUpgrade upgrade) const {
  if (upgrade != IdleUpgrade::Product) {
    throw engine::NotImplementedError("No value modifier for: " +
                                      engine::GetEnumerationName(upgrade));
  }
  return IdleModifier::ProductValue;
}

IdleModifier Modifiers::GetCostModifier(IdleUpgrade upgrade) const {
  return FindModifiers(upgrade).costModifier;
}

double Modifiers::GetHardCurrencyMultiplier(IdleUpgrade upgrade) const {
  return GetMultiplier(tables_, items_, upgrade);
}

double Modifiers::GetHardCurrencyMultiplier(IdleModifier modifier) const {
  return GetMultiplier(tables_, items_, modifier);
}

double Modifiers::GetHardCurrencyMultiplier(std::string_view identifier) const {
  return GetMultiplier(tables_, items_, identifier);
}

int Modifiers::GetHardCurrencyOffset(IdleUpgrade upgrade) const {
  // The sum is cut off towards zero, not each offset: 1.5 and 1.5 give 3, and 1.5 and 1.4 give 2.
  return static_cast<int>(GetOffset(tables_, items_, upgrade));
}

double Modifiers::GetHardCurrencyOffset(std::string_view identifier) const {
  return GetOffset(tables_, items_, identifier);
}

double Modifiers::GetHardCurrencyRateMultiplier(IdleUpgrade upgrade) const {
  // For speeds and capacities, the items' effects name the upgrade itself, so no modifier is
  // looked up.
  return GetHardCurrencyMultiplier(upgrade);
}

int Modifiers::GetHardCurrencyCapacityOffset(IdleUpgrade upgrade) const {
  return GetHardCurrencyOffset(upgrade);
}

double Modifiers::GetHardCurrencyValueMultiplier(IdleUpgrade upgrade) const {
  // Values and prices have modifiers of their own, so that an item can change the price of Product
  // without its value. This searches for ProductValue and throws for other upgrades.
  return GetHardCurrencyMultiplier(GetValueModifier(upgrade));
}

double Modifiers::GetHardCurrencyCostMultiplier(IdleUpgrade upgrade) const {
  // For InputRate, this searches for items with InputRateCost, not for those that change the
  // speed.
  return GetHardCurrencyMultiplier(GetCostModifier(upgrade));
}

}  // namespace Game
