#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/event.h"
#include "engine/type/enumeration.h"
#include "game/rules/area_id.h"
#include "game/rules/enums.h"
#include "game/rules/tuning_areas.h"

namespace Game {

class AreaUpgrades;
class EconomyHost;
class IdleKeys;
class SpecialOffers;
class TuningTables;
class Wallet;
class Worlds;

enum class AreaUnlockState { CanUnlock, PreviousLocked, TooExpensive };
ENGINE_ENUMERATION(AreaUnlockState, CanUnlock, PreviousLocked, TooExpensive);

// Which areas of the current world are open, and how they open. An area of a special offer is open
// for its owner; one that costs nothing is open from the start.
class Areas {
 public:
  Areas(EconomyHost& host, const TuningTables& tables, const IdleKeys& keys, const Worlds& worlds,
        Wallet& wallet, const AreaUpgrades& upgrades, SpecialOffers& offers);
  Areas(const Areas&) = delete;
  Areas& operator=(const Areas&) = delete;

  // The text form asks for the area alone. A vendor also needs the stand and the seats that he
  // serves, which the other form looks at.
  bool GetAreaUnlocked(std::string_view areaId) const;
  bool GetAreaUnlocked(AreaId areaId) const;
  // The stand that a vendor works in, and the upgrade with its seats. Area_Null and an empty text
  // for any other area.
  AreaId GetAreaRequired(AreaId areaId) const;
  std::string_view GetUpgradeRequired(AreaId areaId) const;

  // Without the cost, what counts is that all areas before it are open.
  AreaUnlockState CanUnlockArea(std::string_view areaId, bool ignoreCost = false) const;
  double GetAreaUnlockCost(std::string_view areaId) const;
  // An open area or too little money is an invalid-operation error.
  void UnlockArea(const std::string& areaId);
  // For debug tools and special offers.
  void UnlockAreaNoCost(const std::string& areaId);
  void DebugUnlockArea(const std::string& areaId);
  void UnlockIAPArea(const std::string& areaId);
  engine::Event<const std::string&>& AreaHasUnlocked() { return areaHasUnlocked_; }

  // What a store sells; Food01 until somebody has chosen.
  void SetAreaCustomType(std::string_view areaId, StoreType type);
  StoreType GetAreaCustomType(std::string_view areaId) const;

  // In the order in which the menus go through them.
  std::vector<AreaId> GetUnlockedAreas() const;
  // Empty when no area is open.
  engine::Ref<MetaDataStorageIdleAreasModifier> GetLastArea() const;
  // The open area after or before this one, round the end. An error when this one is not open.
  AreaId GetNextArea(AreaId current) const;
  AreaId GetPreviousArea(AreaId current) const;

 private:
  enum class Direction { Next, Previous };
  AreaId GetNeighbour(AreaId current, Direction direction) const;
  bool IsVendor(AreaId areaId) const;
  // Those that its row asks for.
  bool HasSeats(AreaId areaId) const;
  // Money can't buy the area.
  bool IsForOfferOnly(std::string_view areaId) const;
  void StoreUnlocked(std::string_view areaId);
  void LogUnlockArea(const std::string& areaId);

  EconomyHost& host_;
  const TuningTables& tables_;
  const IdleKeys& keys_;
  const Worlds& worlds_;
  Wallet& wallet_;
  const AreaUpgrades& upgrades_;
  SpecialOffers& offers_;
  engine::Subscription offerPurchased_;
  engine::EventSource<const std::string&> areaHasUnlocked_;
};

}  // namespace Game
