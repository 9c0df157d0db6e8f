#include "game/economy/tuning_tables.h"

#include <algorithm>
#include <utility>

#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "game/economy/economy_host.h"

namespace Game {

namespace {

using Brumbold::DataManagement::MetaDataStorage;

template <typename Row>
std::string GetTableName() {
  return engine::TypeOf<Row>().GetShortName();
}

template <typename Row, typename Key>
std::map<Key, engine::Ref<Row>> IndexRows(const TuningTables::RowList<Row>& rows, Key Row::*key) {
  std::map<Key, engine::Ref<Row>> index;
  for (const engine::Ref<Row>& row : rows) {
    index.emplace((*row).*key, row);
  }
  return index;
}

template <typename Row, typename Key>
const engine::Ref<Row>& FindRow(const std::map<Key, engine::Ref<Row>>& index, Key key) {
  const auto found = index.find(key);
  if (found == index.end()) {
    throw engine::KeyNotFoundError(GetTableName<Row>() + " has no row for \"" +
                                   engine::GetEnumerationName(key) + "\".");
  }
  return found->second;
}

const std::string& GetUpgradeId(const MetaDataStorageIdleBaseballArea& row) {
  return row.itemId;
}

std::string GetUpgradeId(const MetaDataStorageIdleUpgradeSkills& row) {
  return engine::GetEnumerationName(row.skillType);
}

UpgradeLevel ReadLevel(const MetaDataStorageIdleBaseballArea& row) {
  UpgradeLevel level;
  level.cost = row.cost;
  level.valueGain = row.valueGain;
  level.capacityGain = row.amountGain;
  level.rateGain = row.rateGain;
  level.miscGain = row.miscGain;
  level.totalValue = row.totalValue;
  level.totalCapacity = row.totalAmount;
  level.totalRate = row.totalRate;
  level.totalMisc = row.totalMisc;
  return level;
}

UpgradeLevel ReadLevel(const MetaDataStorageIdleUpgradeSkills& row) {
  UpgradeLevel level;
  level.cost = row.cost;
  level.modifier = row.modifier;
  return level;
}

// Combines the rows into upgrades. Each row describes one level, and the rows of an upgrade are
// consecutive. Skips the inactive levels at the end of each upgrade.
template <typename Row>
std::vector<UpgradeDefinition> ReadDefinitions(const TuningTables::RowList<Row>& rows) {
  std::vector<UpgradeDefinition> definitions;
  bool hasDefault = false;
  for (const engine::Ref<Row>& row : rows) {
    if (!row->isActiveLevel) {
      continue;
    }
    const std::string& id = GetUpgradeId(*row);
    if (definitions.empty() || definitions.back().id != id) {
      definitions.push_back({id, row->genericItemId, {}, 0});
      hasDefault = false;
    }
    UpgradeDefinition& definition = definitions.back();
    if (row->isDefaultState && !std::exchange(hasDefault, true)) {
      definition.defaultLevel = static_cast<int>(definition.levels.size());
    }
    definition.levels.push_back(ReadLevel(*row));
  }
  return definitions;
}

const UpgradeDefinition* FindDefinition(const std::vector<UpgradeDefinition>& definitions,
                                        std::string_view id) {
  for (const UpgradeDefinition& definition : definitions) {
    if (definition.id == id) {
      return &definition;
    }
  }
  return nullptr;
}

}  // namespace

void TuningTables::SetupTables() {
  const engine::Ref<MetaDataStorage> reference = host_.GetMetaDataStorage();
  const MetaDataStorage& storage = *reference;

  globals_ = storage.GetSingleDataStorage<MetaDataStorageIdleGlobals>();
  gameGlobals_ = storage.GetSingleDataStorage<MetaDataStorageIdleGameGlobals>();
  worldList_ = storage.GetDataStorage<MetaDataStorageIdleWorld>();
  zoneList_ = storage.GetDataStorage<MetaDataStorageIdleZone>();
  hardCurrencyItemList_ = storage.GetDataStorage<MetaDataStorageIdleHardCurrencyItem>();
  specialOfferAreaList_ = storage.GetDataStorage<MetaDataStorageIdleSpecialOffer>();
  std::erase_if(specialOfferAreaList_, [](const auto& offer) { return !offer->GetUnlockArea(); });
  playerRows_ = storage.GetDataStorage<MetaDataStorageIdlePlayers>();
  skillCostRows_ = storage.GetDataStorage<MetaDataStorageIdleSkillsCost>();

  areaControllerList_ = storage.GetDataStorage<MetaDataStorageIdleAreasController>();
  areas_ = IndexRows(areaControllerList_, &MetaDataStorageIdleAreasController::areaId);
  areaModifierList_ = storage.GetDataStorage<MetaDataStorageIdleAreasModifier>();
  archetypes_ = IndexRows(storage.GetDataStorage<MetaDataStorageIdlePlayerArchetypes>(),
                          &MetaDataStorageIdlePlayerArchetypes::archetype);
  ranks_ = IndexRows(storage.GetDataStorage<MetaDataStorageIdleELORanking>(),
                     &MetaDataStorageIdleELORanking::rank);
  rewardedVideos_.clear();
  for (const auto& video : storage.GetDataStorage<MetaDataStorageRewardedVideo>()) {
    rewardedVideos_[video->type] = video;
  }

  SetupAreaUpgrades(storage);
  skillDefinitions_.clear();
  for (UpgradeDefinition& definition :
       ReadDefinitions(storage.GetDataStorage<MetaDataStorageIdleUpgradeSkills>())) {
    skillDefinitions_[*engine::ParseEnumeration<Skill>(definition.id)] = std::move(definition);
  }
}

void TuningTables::SetupAreaUpgrades(const MetaDataStorage& storage) {
  std::map<std::string, RowList<MetaDataStorageIdleBaseballArea>> tables;
  for (const auto& row : storage.GetDataStorage<MetaDataStorageIdleBaseballArea>()) {
    tables[row->GetStorageIdentifier()].push_back(row);
  }
  areaUpgrades_.clear();
  for (const auto& area : areaControllerList_) {
    std::vector<UpgradeDefinition> definitions = ReadDefinitions(tables[area->upgradeTable]);
    std::erase_if(definitions, [&](const UpgradeDefinition& definition) {
      return std::ranges::find(area->upgrades, definition.id) == area->upgrades.end();
    });
    areaUpgrades_[area->areaId] = std::move(definitions);
  }
}

const std::vector<AreaId>& TuningTables::GetAreaList() const {
  return engine::GetEnumerationValues<AreaId>();
}

const engine::Ref<MetaDataStorageIdleAreasController>& TuningTables::GetArea(AreaId areaId) const {
  return FindRow(areas_, areaId);
}

const engine::Ref<MetaDataStorageIdleAreasController>& TuningTables::GetArea(
    std::string_view areaId) const {
  const std::optional<AreaId> area = engine::ParseEnumeration<AreaId>(areaId);
  if (!area) {
    throw engine::KeyNotFoundError("There is no area \"" + std::string(areaId) + "\".");
  }
  return GetArea(*area);
}

const engine::Ref<MetaDataStorageIdleELORanking>& TuningTables::GetEloRankData(Rank rank) const {
  return FindRow(ranks_, rank);
}

const engine::Ref<MetaDataStorageIdlePlayerArchetypes>& TuningTables::GetArchetypeData(
    PlayerArchetype archetype) const {
  return FindRow(archetypes_, archetype);
}

const engine::Ref<MetaDataStorageRewardedVideo>& TuningTables::GetRewardedVideoData(
    MetaDataStorageRewardedVideo::Type type) const {
  const auto found = rewardedVideos_.find(type);
  if (found == rewardedVideos_.end()) {
    throw engine::Error("No Data for ad type " + engine::GetEnumerationName(type));
  }
  return found->second;
}

const std::vector<UpgradeDefinition>& TuningTables::GetUpgradeDefinitions(AreaId areaId) const {
  static const std::vector<UpgradeDefinition> none;
  const auto found = areaUpgrades_.find(areaId);
  return found != areaUpgrades_.end() ? found->second : none;
}

const UpgradeDefinition& TuningTables::GetUpgradeDefinition(AreaId areaId,
                                                            std::string_view upgradeId) const {
  const UpgradeDefinition* const definition =
      FindDefinition(GetUpgradeDefinitions(areaId), upgradeId);
  if (definition == nullptr) {
    const std::string message =
        "Does not contain " + engine::GetEnumerationName(areaId) + " " + std::string(upgradeId);
    engine::GetService<engine::Logger>().Log(engine::LogType::Error, message);
    throw engine::KeyNotFoundError(message);
  }
  return *definition;
}

const UpgradeDefinition& TuningTables::GetSkillDefinition(Skill skill) const {
  const auto found = skillDefinitions_.find(skill);
  if (found == skillDefinitions_.end()) {
    throw engine::KeyNotFoundError(GetTableName<MetaDataStorageIdleUpgradeSkills>() +
                                   " has no rows for \"" + engine::GetEnumerationName(skill) +
                                   "\".");
  }
  return found->second;
}

}  // namespace Game
