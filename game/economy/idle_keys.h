#pragma once

#include <string>
#include <string_view>

#include "game/rules/area_id.h"
#include "game/rules/enums.h"

namespace Game {

class MetaDataStorageIdleHardCurrencyItem;
class TuningTables;

// The keys under which the economy's values are saved. Don't change a single letter, not even the
// doubled prefixes and underscores, or the game can't read older saved games.
class IdleKeys {
 public:
  explicit IdleKeys(const TuningTables& tables) : tables_(tables) {}
  IdleKeys(const IdleKeys&) = delete;
  IdleKeys& operator=(const IdleKeys&) = delete;

  static constexpr std::string_view prefix = "IdleGameManager";

  // Returns the suffix of all keys that belong to this world. Usually, this is the world's number.
  // If useWorldId is set in the tuning data, this is the world's ID, and an unknown world throws
  // ArgumentOutOfRangeError.
  std::string GetKeySuffix(int world) const;

  std::string GetWorldKey(std::string_view id, int world) const;
  std::string GetWorldKey(std::string_view id, std::string_view areaId, int world) const;
  std::string GetWorldZoneKey(std::string_view id, int world, int zone) const;
  std::string GetWorldZoneKey(std::string_view id, std::string_view areaId, int world,
                              int zone) const;

  std::string GetCurrencyKey(int world) const;
  std::string GetDeferredCurrencyKey(int world) const;
  // The next two functions return obsolete names of the two keys above. Don't reuse these names,
  // because old saved games may still contain them.
  std::string GetInvalidCurrencyKey(int world) const;
  std::string GetInvalidDeferredCurrencyKey(int world) const;
  std::string GetHardCurrencyKey(int world) const;
  std::string GetDeferredHardCurrencyKey(int world) const;
  std::string GetSkillPointsKey(int world) const;
  std::string GetELORatingKey(int world) const;

  std::string GetUpgradeLevelKey(std::string_view upgradeId, AreaId areaId, int world,
                                 int zone) const;
  std::string GetUpgradeLevelKey(Skill skillId, PlayerIndex playerId, int world, int zone) const;
  std::string GetHardCurrencyItemLevelKey(const MetaDataStorageIdleHardCurrencyItem& item) const;

  std::string GetZoneUnlockedKey(int zone, int world) const;
  std::string GetAreaUnlockedKey(AreaId areaId, int world) const;
  std::string GetAreaUnlockedKey(std::string_view areaId, int world) const;
  std::string GetAreaCustomTypeKey(std::string_view areaId, int world) const;
  std::string GetAreaUnlockedTimeKey(AreaId areaId, int world) const;
  std::string GetAreaUnlockedTimeKey(std::string_view areaId, int world) const;

 private:
  const TuningTables& tables_;
};

}  // namespace Game
