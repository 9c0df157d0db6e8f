/*
 * Decides which areas are unlocked, and sells or grants them. The answer has three sources: the
 * special offers for areas that come with one, a price of zero or less, and otherwise a flag saved
 * per world. The string overload of GetAreaUnlocked uses just these, while the AreaId overload
 * adds the seats that a vendor needs. The unlocking methods save the flag first and raise
 * AreaHasUnlocked afterwards, so listeners run when the save has changed. Browsing works on the
 * filtered modifier list, whereas CanUnlockArea searches the controller list.
 */
#include "game/economy/areas.h"

#include <algorithm>

#include "engine/platform/clock.h"
#include "engine/text/culture.h"
#include "engine/text/numbers.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "game/economy/area_upgrades.h"
#include "game/economy/economy_host.h"
#include "game/economy/idle_keys.h"
#include "game/economy/special_offers.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"
#include "game/economy/worlds.h"
#include "game/rules/store_type.h"

namespace Game {

Areas::Areas(EconomyHost& host, const TuningTables& tables, const IdleKeys& keys,
             const Worlds& worlds, Wallet& wallet, const AreaUpgrades& upgrades,
             SpecialOffers& offers)
    : host_(host),
      tables_(tables),
      keys_(keys),
      worlds_(worlds),
      wallet_(wallet),
      upgrades_(upgrades),
      offers_(offers),
      offerPurchased_(offers.SpecialOfferHasBeenPurchased().Subscribe(
          [this](const engine::Ref<MetaDataStorageIdleSpecialOffer>& offer) {
            if (const std::optional<AreaId> area = offer->GetUnlockArea()) {
              UnlockIAPArea(engine::GetEnumerationName(*area));
            }
          })) {
}

// For an offer area, the saved flag and the price don't count. The flag takes over once offers_ no
// longer lists the area.
bool Areas::GetAreaUnlocked(std::string_view areaId) const {
  if (offers_.IsSpecialOfferArea(areaId)) {
    return offers_.HasPuchasedSpecialOfferArea(areaId);
  }
  const bool isFree = GetAreaUnlockCost(areaId) <= 0;
  return isFree || ReadSavedBoolean(host_.GetSaveGameManager(),
                                    keys_.GetAreaUnlockedKey(areaId, worlds_.GetWorld()), false);
}

// HasRequiredSeats calls back into this overload for the stand, so the tuning data must not let
// vendors require each other in a circle, or the recursion never ends.
bool Areas::GetAreaUnlocked(AreaId areaId) const {
  return GetAreaUnlocked(engine::GetEnumerationName(areaId)) &&
         (!IsVendor(areaId) || HasRequiredSeats(areaId));
}

// A locked area that is TooExpensive still counts as for sale. Missing seats or an offer that
// isn't owned rule it out.
bool Areas::IsForSale(AreaId areaId) const {
  return !GetAreaUnlocked(areaId) &&
         CanUnlockArea(engine::GetEnumerationName(areaId)) != AreaUnlockState::PreviousLocked;
}

bool Areas::IsVendor(AreaId areaId) const {
  // Check for noArea first, because it has no row in the tuning data.
  return areaId != noArea && tables_.GetArea(areaId)->areaClass == AreaClass::Area_Vendor;
}

AreaId Areas::GetAreaRequired(AreaId areaId) const {
  return IsVendor(areaId) ? tables_.GetArea(areaId)->requiredStand : noArea;
}

std::string_view Areas::GetUpgradeRequired(AreaId areaId) const {
  return IsVendor(areaId) ? std::string_view(tables_.GetArea(areaId)->requiredSeats)
                          : std::string_view();
}

// An area without a required stand passes at once, which also keeps noArea away from
// GetAreaUnlocked. Otherwise the stand must be unlocked and its seats upgrade at level 1 or
// higher.
bool Areas::HasRequiredSeats(AreaId areaId) const {
  const MetaDataStorageIdleAreasController& area = *tables_.GetArea(areaId);
  return area.requiredStand == noArea ||
         (GetAreaUnlocked(area.requiredStand) &&
          upgrades_.GetUpgradeLevel(area.requiredStand, area.requiredSeats) > 0);
}

AreaUnlockState Areas::CanUnlockArea(std::string_view areaId, bool onlyCheckOrder) const {
  const auto& areas = tables_.GetAreaControllerList();
  // An unknown name gives an empty optional, which equals no area ID, so the search fails and
  // *wanted below is never reached empty.
  const std::optional<AreaId> wanted = engine::ParseEnumeration<AreaId>(areaId);
  const auto found = std::find_if(areas.begin(), areas.end(),
                                  [&](const auto& area) { return area->areaId == wanted; });
  if (found == areas.end()) {
    // The tuning data doesn't contain this area, so no amount of money is enough.
    return AreaUnlockState::TooExpensive;
  }
  // This mode ignores the price, seats and offer of the wanted area. For the first area in the
  // list the range is empty, so the result is CanUnlock.
  if (onlyCheckOrder) {
    const bool areAllPreviousUnlocked = std::all_of(areas.begin(), found, [&](const auto& area) {
      return GetAreaUnlocked(engine::GetEnumerationName(area->areaId));
    });
    return areAllPreviousUnlocked ? AreaUnlockState::CanUnlock : AreaUnlockState::PreviousLocked;
  }
  // Check this before the price, so that PreviousLocked wins over TooExpensive if both apply.
  // IsForSale relies on this order.
  if (!HasRequiredSeats(*wanted) || IsLockedByOffer(areaId)) {
    return AreaUnlockState::PreviousLocked;
  }
  // A balance equal to the cost is enough.
  const double cost = (*found)->cost;
  return wallet_.GetCurrency() < cost ? AreaUnlockState::TooExpensive : AreaUnlockState::CanUnlock;
}

double Areas::GetAreaUnlockCost(std::string_view areaId) const {
  return tables_.GetArea(areaId)->cost;
}

void Areas::UnlockArea(const std::string& areaId) {
  if (GetAreaUnlocked(areaId)) {
    throw engine::InvalidOperationError("Area " + areaId + " is already unlocked");
  }
  // Coins must not be taken here, because GetAreaUnlocked would keep reporting the area as locked
  // until the player owns the offer.
  if (IsLockedByOffer(areaId)) {
    throw engine::InvalidOperationError("Area " + areaId + " comes with a special offer");
  }
  // The caller has already checked the required seats with CanUnlockArea.
  const double cost = GetAreaUnlockCost(areaId);
  // Throws before the flag or the wallet changes, so a purchase that fails here leaves both as
  // they were.
  wallet_.RequireCurrency(cost, "unlock area", areaId);
  SaveUnlockedWithTime(areaId);
  wallet_.SetCurrency(wallet_.GetCurrency() - cost);
  wallet_.LogCurrencySink("AreaUnlocked", areaId, cost);
  host_.ShowUpgradeInterstitial();
  LogUnlockArea(areaId);
  areaHasUnlocked_.Raise(areaId);
  host_.SavePurchase();
  host_.CheckForSocialDialog();
}

// Doesn't check whether the area is unlocked already, so a repeated call resets a store's type and
// raises the event again.
void Areas::UnlockAreaNoCost(const std::string& areaId) {
  const bool isStore = tables_.GetArea(areaId)->GetDepartment() == DepartmentId::Stores;
  if (isStore) {
    // A new store sells food at first, even if another type is still saved for it.
    SetAreaCustomType(areaId, StoreType::Food01);
  }
  SaveUnlockedWithTime(areaId);
  areaHasUnlocked_.Raise(areaId);
}

void Areas::DebugUnlockArea(const std::string& areaId) {
  if (!GetAreaUnlocked(areaId)) {
    SaveUnlockedWithTime(areaId);
    LogUnlockArea(areaId);
    areaHasUnlocked_.Raise(areaId);
  }
}

// offers_ must report the purchase before it raises its event, otherwise this returns without
// saving.
void Areas::UnlockIAPArea(const std::string& areaId) {
  // The area counts as unlocked as soon as the player owns the offer.
  const bool ownsOffer = GetAreaUnlocked(areaId);
  if (!ownsOffer) {
    return;
  }
  // Also save this, so that the area stays unlocked if a later version no longer has the offer.
  SaveUnlocked(areaId);
  LogUnlockArea(areaId);
  areaHasUnlocked_.Raise(areaId);
}

void Areas::LogUnlockArea(const std::string& areaId) {
  host_.LogMonetisationEvent("unlock_" + areaId);
}

bool Areas::IsLockedByOffer(std::string_view areaId) const {
  return offers_.IsSpecialOfferArea(areaId) && !offers_.HasPuchasedSpecialOfferArea(areaId);
}

void Areas::SaveUnlocked(std::string_view areaId) {
  host_.GetSaveGameManager().SetBoolean(keys_.GetAreaUnlockedKey(areaId, worlds_.GetWorld()), true);
}

void Areas::SaveUnlockedWithTime(std::string_view areaId) {
  SaveUnlocked(areaId);
  // The game never reads this time, so its format may depend on the player's language.
  const engine::DateTime now = engine::GetService<engine::Clock>().GetLocalNow();
  host_.GetSaveGameManager().SetString(keys_.GetAreaUnlockedTimeKey(areaId, worlds_.GetWorld()),
                                       engine::Culture::GetCurrent().FormatDate(now));
}

// Saves the name and not the number, so StoreType values can be reordered, but renaming one
// affects existing saves.
void Areas::SetAreaCustomType(std::string_view areaId, StoreType type) {
  host_.GetSaveGameManager().SetString(keys_.GetAreaCustomTypeKey(areaId, worlds_.GetWorld()),
                                       engine::GetEnumerationName(type));
}

StoreType Areas::GetAreaCustomType(std::string_view areaId) const {
  return ReadSavedEnumeration(host_.GetSaveGameManager(),
                              keys_.GetAreaCustomTypeKey(areaId, worlds_.GetWorld()),
                              StoreType::Food01);
}

std::vector<AreaId> Areas::GetUnlockedAreas() const {
  std::vector<AreaId> unlocked;
  for (const engine::Ref<MetaDataStorageIdleAreasModifier>& area : tables_.GetAreaModifierList()) {
    if (GetAreaUnlocked(area->areaId)) {
      unlocked.push_back(area->areaId);
    }
  }
  return unlocked;
}

// Must use the same list and filter as GetUnlockedAreas. Locked areas in between are skipped: if
// the first, second and fourth are unlocked, this returns the fourth.
engine::Ref<MetaDataStorageIdleAreasModifier> Areas::GetLastArea() const {
  engine::Ref<MetaDataStorageIdleAreasModifier> last;
  for (const engine::Ref<MetaDataStorageIdleAreasModifier>& area : tables_.GetAreaModifierList()) {
    if (GetAreaUnlocked(area->areaId)) {
      last = area;
    }
  }
  return last;
}

AreaId Areas::GetNextArea(AreaId current) const {
  return GetNeighbour(current, Direction::Next);
}

AreaId Areas::GetPreviousArea(AreaId current) const {
  return GetNeighbour(current, Direction::Previous);
}

// With A, B and C unlocked, Next from C gives A, and Previous from A gives C. A single unlocked
// area is its own neighbour both ways.
AreaId Areas::GetNeighbour(AreaId current, Direction direction) const {
  const std::vector<AreaId> areas = GetUnlockedAreas();
  const auto found = std::find(areas.begin(), areas.end(), current);
  // This also covers an empty list, so front() and back() below have an element to return.
  if (found == areas.end()) {
    throw engine::Error("Area " + engine::GetEnumerationName(current) + " is not unlocked");
  }
  // Wrap around at both ends of the list.
  if (direction == Direction::Next) {
    return found + 1 == areas.end() ? areas.front() : *(found + 1);
  }
  return found == areas.begin() ? areas.back() : *(found - 1);
}

}  // namespace Game
