/*
 * Loads the tuning data from the metadata storage and answers lookups in it. SetupTables must run
 * first: it keeps some tables as plain lists, indexes others by an enumerator, and combines rows
 * that each describe one level into upgrade definitions for areas and skills. The getters then
 * search these indexes and return references into them. Running SetupTables again rebuilds the
 * indexes, so references from earlier lookups must not be kept across it. Most lookups throw if
 * there is no entry, but an area without upgrades gives an empty list.
 */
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

// If several rows have the same key, the first one counts.
template <typename Row, typename Key>
std::map<Key, engine::Ref<Row>> IndexRows(const TuningTables::RowList<Row>& rows, Key Row::*key) {
  // emplace does nothing if the key is already there, which keeps the first row.
  std::map<Key, engine::Ref<Row>> index;
  for (const engine::Ref<Row>& row : rows) {
    index.emplace((*row).*key, row);
  }
  return index;
}

// The reference points into `index`, so it is valid only as long as that entry. The key must be an
// enumerator, because the error message prints its name.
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

// Returns a new string, unlike the overload for areas, which returns a reference into the row.
// ReadDefinitions works with both.
std::string GetUpgradeId(const MetaDataStorageIdleUpgradeSkills& row) {
  return engine::GetEnumerationName(row.skillType);
}

// An area level has no `modifier`, so this field keeps its initial value.
UpgradeLevel ReadLevel(const MetaDataStorageIdleBaseballArea& row) {
  UpgradeLevel level;
  level.cost = row.cost;
  level.valueGain = row.valueGain;
  // The tuning data calls a capacity an amount.
  level.capacityGain = row.amountGain;
  level.rateGain = row.rateGain;
  level.miscGain = row.miscGain;
  level.totalValue = row.totalValue;
  level.totalCapacity = row.totalAmount;
  level.totalRate = row.totalRate;
  level.totalMisc = row.totalMisc;
  return level;
}

// A skill level has only a cost and a modifier. The gains and totals keep their initial values.
UpgradeLevel ReadLevel(const MetaDataStorageIdleUpgradeSkills& row) {
  UpgradeLevel level;
  level.cost = row.cost;
  level.modifier = row.modifier;
  return level;
}

// Combines the rows into upgrades.
template <typename Row>
std::vector<UpgradeDefinition> ReadDefinitions(const TuningTables::RowList<Row>& rows) {
  // Each row describes one level, and the rows of an upgrade are consecutive.
  std::vector<UpgradeDefinition> definitions;
  // Belongs to the upgrade that is being read, so it is reset whenever a new one starts.
  bool hasDefaultLevel = false;
  for (const engine::Ref<Row>& row : rows) {
    // The game doesn't offer inactive levels.
    if (!row->isActiveLevel) {
      continue;
    }
    // For skills, GetUpgradeId returns a temporary. Binding it to a const reference keeps it alive
    // until the end of this iteration.
    const std::string& id = GetUpgradeId(*row);
    // Only the previous definition is compared. Rows with the IDs A, A, B, A would therefore give
    // three definitions, the last one a second A with a single level.
    const bool isNewUpgrade = definitions.empty() || definitions.back().id != id;
    if (isNewUpgrade) {
      definitions.push_back({.id = id, .genericId = row->genericItemId});
      hasDefaultLevel = false;
    }
    UpgradeDefinition& definition = definitions.back();
    // If several levels are marked as the default, the first one counts.
    if (row->isDefaultState && !hasDefaultLevel) {
      // The index counts active levels from 0, and this level is added only below. If an upgrade
      // has an inactive row, an active row and then the default row, `levels` has one entry here,
      // so the default is 1.
      definition.defaultLevel = static_cast<int>(definition.levels.size());
      hasDefaultLevel = true;
    }
    definition.levels.push_back(ReadLevel(*row));
  }
  return definitions;
}

// Returns the first match, or null if there is none. The pointer is into `definitions`, which must
// outlive it.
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

// The order matters: `areaControllerList_` must be loaded before its index is built and before
// SetupAreaUpgrades goes through it. The containers are assigned or cleared first, so nothing from
// a previous call remains.
void TuningTables::SetupTables() {
  const engine::Ref<MetaDataStorage> storage = host_.GetMetaDataStorage();

  globals_ = storage->GetSingleDataStorage<MetaDataStorageIdleGlobals>();
  gameGlobals_ = storage->GetSingleDataStorage<MetaDataStorageIdleGameGlobals>();
  worldList_ = storage->GetDataStorage<MetaDataStorageIdleWorld>();
  zoneList_ = storage->GetDataStorage<MetaDataStorageIdleZone>();
  hardCurrencyItemList_ = storage->GetDataStorage<MetaDataStorageIdleHardCurrencyItem>();
  // Keep only the special offers that unlock an area.
  specialOfferAreaList_ = storage->GetDataStorage<MetaDataStorageIdleSpecialOffer>();
  // This lets callers dereference GetUnlockArea for each offer in this list without checking it.
  std::erase_if(specialOfferAreaList_, [](const auto& offer) { return !offer->GetUnlockArea(); });
  playerRows_ = storage->GetDataStorage<MetaDataStorageIdlePlayers>();
  skillCostRows_ = storage->GetDataStorage<MetaDataStorageIdleSkillsCost>();

  areaControllerList_ = storage->GetDataStorage<MetaDataStorageIdleAreasController>();
  areas_ = IndexRows(areaControllerList_, &MetaDataStorageIdleAreasController::areaId);
  areaModifierList_ = storage->GetDataStorage<MetaDataStorageIdleAreasModifier>();
  archetypes_ = IndexRows(storage->GetDataStorage<MetaDataStorageIdlePlayerArchetypes>(),
                          &MetaDataStorageIdlePlayerArchetypes::archetype);
  ranks_ = IndexRows(storage->GetDataStorage<MetaDataStorageIdleELORanking>(),
                     &MetaDataStorageIdleELORanking::rank);
  // Don't use IndexRows here, because the last row of a type counts, not the first one.
  rewardedVideos_.clear();
  for (const auto& video : storage->GetDataStorage<MetaDataStorageRewardedVideo>()) {
    // Assigning through [] replaces an earlier row of the same type.
    rewardedVideos_[video->type] = video;
  }

  SetupAreaUpgrades(*storage);
  SetupSkillDefinitions(*storage);
}

void TuningTables::SetupAreaUpgrades(const MetaDataStorage& storage) {
  // Group the rows by table first. push_back keeps their order within a table, which
  // ReadDefinitions needs to see the rows of an upgrade one after the other.
  std::map<std::string, RowList<MetaDataStorageIdleBaseballArea>> rowsByTable;
  for (const auto& row : storage.GetDataStorage<MetaDataStorageIdleBaseballArea>()) {
    rowsByTable[row->GetStorageIdentifier()].push_back(row);
  }
  areaUpgrades_.clear();
  for (const auto& area : areaControllerList_) {
    // If no row belongs to the table, [] adds an empty list, and the area gets no upgrades. The
    // definitions are built anew for each area, so removing some of them doesn't affect other
    // areas that share the table.
    std::vector<UpgradeDefinition> definitions = ReadDefinitions(rowsByTable[area->upgradeTable]);
    // Several areas can share a table, so remove the upgrades that this area doesn't have.
    std::erase_if(definitions, [&](const UpgradeDefinition& definition) {
      return std::ranges::find(area->upgrades, definition.id) == area->upgrades.end();
    });
    areaUpgrades_[area->areaId] = std::move(definitions);
  }
}

void TuningTables::SetupSkillDefinitions(const MetaDataStorage& storage) {
  skillDefinitions_.clear();
  for (UpgradeDefinition& definition :
       ReadDefinitions(storage.GetDataStorage<MetaDataStorageIdleUpgradeSkills>())) {
    // GetUpgradeId has made the ID from a skill, so it can always be parsed.
    const Skill skill = *engine::ParseEnumeration<Skill>(definition.id);
    // Move the definition only after its ID has been parsed, because the move may empty the ID. If
    // a skill has several definitions, the last one counts.
    skillDefinitions_[skill] = std::move(definition);
  }
}

// Lists the enumerators of AreaId, not the rows of the tuning data, so an area in this list can
// still make GetArea throw.
const std::vector<AreaId>& TuningTables::GetAreaList() const {
  return engine::GetEnumerationValues<AreaId>();
}

const engine::Ref<MetaDataStorageIdleAreasController>& TuningTables::GetArea(AreaId areaId) const {
  return FindRow(areas_, areaId);
}

// Throws KeyNotFoundError in two cases: here if the name can't be parsed, and in the other
// overload if the area has no row.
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

// Doesn't throw for an area without an entry, so callers can loop over the result without checking
// first.
const std::vector<UpgradeDefinition>& TuningTables::GetUpgradeDefinitions(AreaId areaId) const {
  // Static, so that the returned reference stays valid after the call.
  static const std::vector<UpgradeDefinition> none;
  const auto found = areaUpgrades_.find(areaId);
  return found != areaUpgrades_.end() ? found->second : none;
}

// An unknown area and an unknown upgrade end in the same error, because an unknown area gives an
// empty list to search. The error is logged before it is thrown, so it is recorded even if a
// caller catches it.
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

// A skill is also missing here if all its rows are inactive, because ReadDefinitions skips those.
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
