#pragma once

#include "engine/base/event.h"
#include "engine/base/ref.h"
#include "game/rules/tuning_worlds.h"

namespace Game {

class EconomyHost;
class IdleKeys;
class TuningTables;
class Wallet;
class Worlds;

// Parts of a world that are unlocked one after the other. In this game, each world has only one
// zone, so the current zone is always 0.
class Zones {
 public:
  Zones(EconomyHost& host, const TuningTables& tables, const IdleKeys& keys, const Worlds& worlds,
        Wallet& wallet)
      : host_(host), tables_(tables), keys_(keys), worlds_(worlds), wallet_(wallet) {}
  Zones(const Zones&) = delete;
  Zones& operator=(const Zones&) = delete;

  int GetZone() const { return zone_; }
  void SetZone(int zone) { zone_ = zone; }
  void SelectZone(int zone);
  engine::Event<int, int>& ZoneHasChanged() { return zoneHasChanged_; }

  engine::Ref<MetaDataStorageIdleZone> GetZone(int zone) const;
  bool GetZoneUnlocked(int zone) const;
  bool CanUnlockZone(int zone, bool ignoreCost) const;
  double GetZoneUnlockCost(int zone) const;
  int GetZoneUnlockLevel(int zone) const;
  // Buys the zone. Check with CanUnlockZone first whether the previous zone is unlocked.
  void UnlockZone(int zone);
  engine::Event<int>& ZoneHasUnlocked() { return zoneHasUnlocked_; }

 private:
  EconomyHost& host_;
  const TuningTables& tables_;
  const IdleKeys& keys_;
  const Worlds& worlds_;
  Wallet& wallet_;
  int zone_ = 0;
  engine::EventSource<int, int> zoneHasChanged_;
  engine::EventSource<int> zoneHasUnlocked_;
};

}  // namespace Game
