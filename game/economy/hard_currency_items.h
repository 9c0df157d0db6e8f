#pragma once

#include "engine/base/event.h"
#include "engine/base/ref.h"
#include "game/rules/tuning_items.h"

namespace Game {

class EconomyHost;
class IdleKeys;
class Wallet;

// Items that the player upgrades with hard currency (gems). Their levels are the same in all
// worlds.
class HardCurrencyItems {
 public:
  using Item = engine::Ref<MetaDataStorageIdleHardCurrencyItem>;

  HardCurrencyItems(EconomyHost& host, const IdleKeys& keys, Wallet& wallet)
      : host_(host), keys_(keys), wallet_(wallet) {}
  HardCurrencyItems(const HardCurrencyItems&) = delete;
  HardCurrencyItems& operator=(const HardCurrencyItems&) = delete;

  // Returns the item's current level as an index into its list of levels.
  int GetHardCurrencyItemLevel(const Item& item) const;
  double GetHardCurrencyItemUpgradeCost(const Item& item) const;
  double GetHardCurrencyItemMultiplier(const Item& item) const;
  double GetHardCurrencyItemOffset(const Item& item) const;

  // Throws InvalidOperationError if the player can't afford the next level, or if there is none.
  void UpgradeHardCurrencyItem(const Item& item);
  engine::Event<const Item&, int>& HardCurrencyItemHasChangedLevel() {
    return hardCurrencyItemHasChangedLevel_;
  }

 private:
  const MetaDataStorageIdleHardCurrencyItem::Level& GetCurrentLevel(const Item& item) const;

  EconomyHost& host_;
  const IdleKeys& keys_;
  Wallet& wallet_;
  engine::EventSource<const Item&, int> hardCurrencyItemHasChangedLevel_;
};

}  // namespace Game
