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

// Knows which areas of the current world are unlocked, and unlocks them. Free areas are unlocked
// from the start. Areas that come with a special offer are unlocked if the player owns the offer.
class Areas {
 public:
  Areas(EconomyHost& host, const TuningTables& tables, const IdleKeys& keys, const Worlds& worlds,
        Wallet& wallet, const AreaUpgrades& upgrades, SpecialOffers& offers);
  Areas(const Areas&) = delete;
  Areas& operator=(const Areas&) = delete;

  // Whether the area is unlocked. For a vendor, the AreaId overload also checks whether the seats
  // that they serve have been built.
  bool GetAreaUnlocked(std::string_view areaId) const;
  bool GetAreaUnlocked(AreaId areaId) const;
  // The stand where this vendor works. Area_Null if the area isn't a vendor.
  AreaId GetAreaRequired(AreaId areaId) const;
  // The upgrade that builds the seats where this vendor works. Empty if the area isn't a vendor.
  std::string_view GetUpgradeRequired(AreaId areaId) const;

  // Whether the player can buy the area now, or why not. If onlyCheckOrder is set, only checks
  // whether all areas that come before this one in the tuning data are unlocked.
  AreaUnlockState CanUnlockArea(std::string_view areaId, bool onlyCheckOrder = false) const;
  // Whether the player could buy the area if they had enough money.
  bool IsForSale(AreaId areaId) const;
  double GetAreaUnlockCost(std::string_view areaId) const;
  // Buys the area. Throws InvalidOperationError if the area is unlocked already, only comes with a
  // special offer, or is too expensive. Check the required seats with CanUnlockArea first.
  void UnlockArea(const std::string& areaId);
  // Unlock an area for free, for debug tools. DebugUnlockArea does nothing if the area is already
  // unlocked.
  void UnlockAreaNoCost(const std::string& areaId);
  void DebugUnlockArea(const std::string& areaId);
  // Called after the player has bought the special offer that unlocks this area.
  void UnlockIAPArea(const std::string& areaId);
  engine::Event<const std::string&>& AreaHasUnlocked() { return areaHasUnlocked_; }

  // The type of goods that a store sells. Food01 until the player chooses a type.
  void SetAreaCustomType(std::string_view areaId, StoreType type);
  StoreType GetAreaCustomType(std::string_view areaId) const;

  // Returns the unlocked areas, in the order in which the player can browse them in a building's
  // menu.
  std::vector<AreaId> GetUnlockedAreas() const;
  // Returns the last area of GetUnlockedAreas, or null if no area is unlocked.
  engine::Ref<MetaDataStorageIdleAreasModifier> GetLastArea() const;
  // Return the next or previous unlocked area, and wrap around at the ends. Throw if `current`
  // isn't unlocked itself.
  AreaId GetNextArea(AreaId current) const;
  AreaId GetPreviousArea(AreaId current) const;

 private:
  enum class Direction { Next, Previous };
  AreaId GetNeighbour(AreaId current, Direction direction) const;
  bool IsVendor(AreaId areaId) const;
  // Whether the stand and the seats that the area needs have been built.
  bool HasRequiredSeats(AreaId areaId) const;
  // Whether the player can't buy the area with coins, because it comes with a special offer that
  // they don't own yet.
  bool IsLockedByOffer(std::string_view areaId) const;
  void SaveUnlocked(std::string_view areaId);
  void SaveUnlockedWithTime(std::string_view areaId);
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
