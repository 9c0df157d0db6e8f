#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/ref.h"
#include "game/economy/upgrade_definition.h"
#include "game/rules/area_id.h"
#include "game/rules/enums.h"
#include "game/rules/tuning_areas.h"
#include "game/rules/tuning_globals.h"
#include "game/rules/tuning_items.h"
#include "game/rules/tuning_league.h"
#include "game/rules/tuning_players.h"
#include "game/rules/tuning_rewards.h"
#include "game/rules/tuning_worlds.h"

namespace Game {

class EconomyHost;

// The tuning data: prices, levels, durations and so on. TuningCheck finds mistakes in it.
class TuningTables {
 public:
  // A list keeps the order of the rows in the data, because menus and upgrades depend on it.
  template <typename Row>
  using RowList = std::vector<engine::Ref<Row>>;

  explicit TuningTables(EconomyHost& host) : host_(host) {}
  TuningTables(const TuningTables&) = delete;
  TuningTables& operator=(const TuningTables&) = delete;

  void SetupTables();

  const engine::Ref<MetaDataStorageIdleGlobals>& GetGlobals() const { return globals_; }
  const engine::Ref<MetaDataStorageIdleGameGlobals>& GetGameGlobals() const { return gameGlobals_; }

  const RowList<MetaDataStorageIdleWorld>& GetWorldList() const { return worldList_; }
  int GetWorldCount() const { return static_cast<int>(worldList_.size()); }
  const RowList<MetaDataStorageIdleZone>& GetZoneList() const { return zoneList_; }
  int GetZoneCount() const { return static_cast<int>(zoneList_.size()); }
  // Whether worlds are divided into zones. A single zone doesn't count.
  bool HasZones() const { return zoneList_.size() >= 2; }
  const RowList<MetaDataStorageIdleHardCurrencyItem>& GetHardCurrencyItemList() const {
    return hardCurrencyItemList_;
  }
  // The special offers that unlock an area.
  const RowList<MetaDataStorageIdleSpecialOffer>& GetSpecialOfferAreaList() const {
    return specialOfferAreaList_;
  }
  const RowList<MetaDataStorageIdleAreasController>& GetAreaControllerList() const {
    return areaControllerList_;
  }
  const RowList<MetaDataStorageIdleAreasModifier>& GetAreaModifierList() const {
    return areaModifierList_;
  }
  const RowList<MetaDataStorageIdlePlayers>& GetPlayerRows() const { return playerRows_; }
  const RowList<MetaDataStorageIdleSkillsCost>& GetSkillCostRows() const { return skillCostRows_; }

  // Returns all values of AreaId, even those without a row in the tuning data.
  const std::vector<AreaId>& GetAreaList() const;

  // These functions throw an exception if the tuning data has no row for their argument.
  const engine::Ref<MetaDataStorageIdleAreasController>& GetArea(AreaId areaId) const;
  const engine::Ref<MetaDataStorageIdleAreasController>& GetArea(std::string_view areaId) const;
  const engine::Ref<MetaDataStorageIdleELORanking>& GetEloRankData(Rank rank) const;
  const engine::Ref<MetaDataStorageIdlePlayerArchetypes>& GetArchetypeData(
      PlayerArchetype archetype) const;
  const engine::Ref<MetaDataStorageRewardedVideo>& GetRewardedVideoData(
      MetaDataStorageRewardedVideo::Type type) const;

  // The area's upgrades. Vendors have none.
  const std::vector<UpgradeDefinition>& GetUpgradeDefinitions(AreaId areaId) const;
  // Logs an error and throws KeyNotFoundError if there is no such upgrade.
  const UpgradeDefinition& GetUpgradeDefinition(AreaId areaId, std::string_view upgradeId) const;
  // Returns all levels of the skill. The levels are the same for all cards.
  const UpgradeDefinition& GetSkillDefinition(Skill skill) const;

 private:
  void SetupAreaUpgrades(const Brumbold::DataManagement::MetaDataStorage& storage);
  void SetupSkillDefinitions(const Brumbold::DataManagement::MetaDataStorage& storage);

  EconomyHost& host_;
  engine::Ref<MetaDataStorageIdleGlobals> globals_;
  engine::Ref<MetaDataStorageIdleGameGlobals> gameGlobals_;
  RowList<MetaDataStorageIdleWorld> worldList_;
  RowList<MetaDataStorageIdleZone> zoneList_;
  RowList<MetaDataStorageIdleHardCurrencyItem> hardCurrencyItemList_;
  RowList<MetaDataStorageIdleSpecialOffer> specialOfferAreaList_;
  RowList<MetaDataStorageIdleAreasController> areaControllerList_;
  RowList<MetaDataStorageIdleAreasModifier> areaModifierList_;
  RowList<MetaDataStorageIdlePlayers> playerRows_;
  RowList<MetaDataStorageIdleSkillsCost> skillCostRows_;
  std::map<AreaId, engine::Ref<MetaDataStorageIdleAreasController>> areas_;
  std::map<Rank, engine::Ref<MetaDataStorageIdleELORanking>> ranks_;
  std::map<PlayerArchetype, engine::Ref<MetaDataStorageIdlePlayerArchetypes>> archetypes_;
  std::map<MetaDataStorageRewardedVideo::Type, engine::Ref<MetaDataStorageRewardedVideo>>
      rewardedVideos_;
  std::map<AreaId, std::vector<UpgradeDefinition>> areaUpgrades_;
  std::map<Skill, UpgradeDefinition> skillDefinitions_;
};

}  // namespace Game
