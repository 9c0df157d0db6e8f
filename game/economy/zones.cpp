/*
 * Tracks which zone is selected and which ones the player has unlocked. Unlocks are saved
 * separately for each world, while the selection is held in zone_. CanUnlockZone only answers a
 * question; UnlockZone checks the price itself, pays through the wallet and raises
 * zoneHasUnlocked_, but doesn't select the zone.
 */
#include "game/economy/zones.h"

#include <utility>

#include "engine/text/numbers.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "game/economy/economy_host.h"
#include "game/economy/idle_keys.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"
#include "game/economy/worlds.h"

namespace Game {

void Zones::SelectZone(int zone) {
  if (!GetZoneUnlocked(zone)) {
    throw engine::InvalidOperationError("Zone " + std::to_string(zone) + " is not unlocked");
  }
  // zone_ changes before the event, so handlers already find the new selection.
  const int previous = std::exchange(zone_, zone);
  zoneHasChanged_.Raise(previous, zone);
}

engine::Ref<MetaDataStorageIdleZone> Zones::GetZone(int zone) const {
  if (zone < 0 || zone >= tables_.GetZoneCount()) {
    throw engine::ArgumentOutOfRangeError("There is no zone " + std::to_string(zone) + ".");
  }
  return tables_.GetZoneList()[static_cast<std::size_t>(zone)];
}

bool Zones::GetZoneUnlocked(int zone) const {
  return zone == 0 || ReadSavedBoolean(host_.GetSaveGameManager(),
                                       keys_.GetZoneUnlockedKey(zone, worlds_.GetWorld()), false);
}

bool Zones::CanUnlockZone(int zone, bool ignoreCost) const {
  if (zone == 0) {
    throw engine::InvalidOperationError("Zone zero is implicitly unlocked");
  }
  // Zone 2 becomes available only after zone 1 in the same world. With ignoreCost, the price isn't
  // even looked up.
  return GetZoneUnlocked(zone - 1) &&
         (ignoreCost || wallet_.GetCurrency() >= GetZoneUnlockCost(zone));
}

double Zones::GetZoneUnlockCost(int zone) const {
  return GetZone(zone)->cost;
}

int Zones::GetZoneUnlockLevel(int zone) const {
  return GetZone(zone)->unlockLevel;
}

void Zones::UnlockZone(int zone) {
  const std::string name = std::to_string(zone);
  if (GetZoneUnlocked(zone)) {
    throw engine::InvalidOperationError("Zone " + name + " is already unlocked");
  }
  // This line throws for an unknown zone and the next one for too little money, so both come
  // before the first change to the save.
  const double cost = GetZoneUnlockCost(zone);
  wallet_.RequireCurrency(cost, "unlock zone", name);
  host_.GetSaveGameManager().SetBoolean(keys_.GetZoneUnlockedKey(zone, worlds_.GetWorld()), true);
  wallet_.SetCurrency(wallet_.GetCurrency() - cost);
  wallet_.LogCurrencySink("ZoneUnlocked", name, cost);
  host_.ShowUpgradeInterstitial();
  zoneHasUnlocked_.Raise(zone);
  // Comes after both the unlock flag and the lowered balance are set.
  host_.SavePurchase();
}

}  // namespace Game
