/*
 * Builds the names under which values are saved. The functions for single values lead to
 * GetWorldKey, except the one for hard-currency items. GetWorldKey puts the prefix in front and
 * the suffix from GetKeySuffix behind, and keys that belong to a zone get its number after that.
 * Enumeration values are saved by name, so renaming an enumerator changes the keys too.
 */
#include "game/economy/idle_keys.h"

#include "engine/base/errors.h"
#include "game/economy/tuning_tables.h"

namespace Game {

namespace {

std::string Join(std::string_view first, std::string_view second) {
  std::string joined;
  joined.reserve(first.size() + 1 + second.size());
  return joined.append(first).append("_").append(second);
}

std::string AddPrefix(std::string_view id) {
  return Join(IdleKeys::prefix, id);
}

}  // namespace

// The number brings its own underscore, but an ID is appended as it is. For world 2, the suffix is
// "_2" or, with useWorldId, the bare ID.
std::string IdleKeys::GetKeySuffix(int world) const {
  if (!tables_.GetGlobals()->useWorldId) {
    return "_" + std::to_string(world);
  }
  // Check the range first, because the cast below would turn -1 into a huge index.
  if (world < 0 || world >= tables_.GetWorldCount()) {
    throw engine::ArgumentOutOfRangeError("There is no world " + std::to_string(world) + ".");
  }
  return tables_.GetWorldList()[static_cast<std::size_t>(world)]->id;
}

// GetWorldKey("SoftCurrency", 2) returns "IdleGameManager_SoftCurrency_2" if worlds are numbered.
std::string IdleKeys::GetWorldKey(std::string_view id, int world) const {
  return AddPrefix(id) + GetKeySuffix(world);
}

std::string IdleKeys::GetWorldKey(std::string_view id, std::string_view areaId, int world) const {
  return GetWorldKey(Join(id, areaId), world);
}

// The world comes before the zone, so world 2 and zone 1 give the ending "_2_1" if worlds are
// numbered.
std::string IdleKeys::GetWorldZoneKey(std::string_view id, int world, int zone) const {
  return GetWorldKey(id, world) + "_" + std::to_string(zone);
}

std::string IdleKeys::GetWorldZoneKey(std::string_view id, std::string_view areaId, int world,
                                      int zone) const {
  return GetWorldZoneKey(Join(id, areaId), world, zone);
}

std::string IdleKeys::GetCurrencyKey(int world) const {
  return GetWorldKey("SoftCurrency", world);
}

std::string IdleKeys::GetDeferredCurrencyKey(int world) const {
  return GetWorldKey("DeferredSoftCurrency", world);
}

std::string IdleKeys::GetInvalidCurrencyKey(int world) const {
  return GetWorldKey("Currency", world);
}

std::string IdleKeys::GetInvalidDeferredCurrencyKey(int world) const {
  return GetWorldKey("DeferredCurrency", world);
}

std::string IdleKeys::GetHardCurrencyKey(int world) const {
  return GetWorldKey("HardCurrency", world);
}

std::string IdleKeys::GetDeferredHardCurrencyKey(int world) const {
  return GetWorldKey("DeferredHardCurrency", world);
}

std::string IdleKeys::GetSkillPointsKey(int world) const {
  return GetWorldKey("SkillPoints", world);
}

std::string IdleKeys::GetELORatingKey(int world) const {
  return GetWorldKey("ELORating", world);
}

std::string IdleKeys::GetUpgradeLevelKey(std::string_view upgradeId, AreaId areaId, int world,
                                         int zone) const {
  // The area's name comes first in the key, although it is the second parameter.
  return GetWorldZoneKey(engine::GetEnumerationName(areaId), upgradeId, world, zone);
}

std::string IdleKeys::GetUpgradeLevelKey(Skill skillId, PlayerIndex playerId, int world,
                                         int zone) const {
  return GetWorldZoneKey(engine::GetEnumerationName(playerId), engine::GetEnumerationName(skillId),
                         world, zone);
}

std::string IdleKeys::GetHardCurrencyItemLevelKey(
    const MetaDataStorageIdleHardCurrencyItem& item) const {
  // This key has no world suffix, so that all worlds share the level.
  return AddPrefix("HardCurrencyItemLevel_") + item.id;
}

std::string IdleKeys::GetZoneUnlockedKey(int zone, int world) const {
  // The ID already contains the prefix, so the key starts with it twice: zone 1 in the numbered
  // world 0 gives "IdleGameManager_IdleGameManager_ZoneUnlocked_1_0".
  return GetWorldKey("IdleGameManager_ZoneUnlocked_" + std::to_string(zone), world);
}

std::string IdleKeys::GetAreaUnlockedKey(AreaId areaId, int world) const {
  return GetAreaUnlockedKey(engine::GetEnumerationName(areaId), world);
}

std::string IdleKeys::GetAreaUnlockedKey(std::string_view areaId, int world) const {
  // The ID ends with an underscore and Join adds another, so two of them precede the area's name.
  // The same goes for the custom type and the unlock time below.
  return GetWorldKey("IdleGameManager_AreaUnlocked_", areaId, world);
}

std::string IdleKeys::GetAreaCustomTypeKey(std::string_view areaId, int world) const {
  return GetWorldKey("IdleGameManager_AreaCustomType_", areaId, world);
}

std::string IdleKeys::GetAreaUnlockedTimeKey(AreaId areaId, int world) const {
  return GetAreaUnlockedTimeKey(engine::GetEnumerationName(areaId), world);
}

std::string IdleKeys::GetAreaUnlockedTimeKey(std::string_view areaId, int world) const {
  return GetWorldKey("IdleGameManager_AreaUnlockedTime_", areaId, world);
}

}  // namespace Game
