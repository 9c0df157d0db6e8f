/*
 * Reads and raises the saved levels of the items. The getters look up the saved index in the
 * item's list of levels, so cost, multiplier and offset come from the same entry. An upgrade
 * checks everything before it takes the money, and then saves the new level, tells the listeners
 * and saves the game.
 */
#include "game/economy/hard_currency_items.h"

#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "game/economy/economy_host.h"
#include "game/economy/idle_keys.h"
#include "game/economy/wallet.h"

namespace Game {

int HardCurrencyItems::GetHardCurrencyItemLevel(const Item& item) const {
  return ReadSavedInt(host_.GetSaveGameManager(), keys_.GetHardCurrencyItemLevelKey(*item), 0, 0,
                      item->GetLevelCount() - 1);
}

const MetaDataStorageIdleHardCurrencyItem::Level& HardCurrencyItems::GetCurrentLevel(
    const Item& item) const {
  // This must come before the level is read: an empty list would make the highest level -1.
  if (item->levelList.empty()) {
    throw engine::ArgumentOutOfRangeError("\"" + item->id + "\" has no levels.");
  }
  return item->levelList[static_cast<std::size_t>(GetHardCurrencyItemLevel(item))];
}

double HardCurrencyItems::GetHardCurrencyItemUpgradeCost(const Item& item) const {
  return GetCurrentLevel(item).cost;
}

double HardCurrencyItems::GetHardCurrencyItemMultiplier(const Item& item) const {
  return GetCurrentLevel(item).multiplier;
}

double HardCurrencyItems::GetHardCurrencyItemOffset(const Item& item) const {
  return GetCurrentLevel(item).offset;
}

void HardCurrencyItems::UpgradeHardCurrencyItem(const Item& item) {
  // Each level contains the price of the next one. Even the last level has such a price.
  const double cost = GetHardCurrencyItemUpgradeCost(item);
  const int nextLevel = GetHardCurrencyItemLevel(item) + 1;
  // With three levels, the last index is 2, so an upgrade from there would need index 3 and
  // throws.
  if (nextLevel >= item->GetLevelCount()) {
    throw engine::InvalidOperationError("\"" + item->id + "\" has no further level");
  }
  // Don't use "cost > ...", because it would accept a cost of NaN.
  if (!(cost <= wallet_.GetHardCurrency())) {
    throw engine::InvalidOperationError("Cannot afford this upgrade");
  }
  // From here on, the balance and the level change together. The event below follows both, so its
  // handlers read the new level.
  wallet_.SetHardCurrency(wallet_.GetHardCurrency() - cost);
  host_.GetSaveGameManager().SetInt(keys_.GetHardCurrencyItemLevelKey(*item), nextLevel);
  wallet_.LogHardCurrencySink("Upgrade", item->id, cost);
  hardCurrencyItemHasChangedLevel_.Raise(item, nextLevel);
  host_.SavePurchase();
}

}  // namespace Game
