/*
 * Finds menu sprites by enumerator, area or upgrade in the containers that the Describe functions
 * hand to the type system. The getters are const and fill nothing in, so a gap shows only when
 * something asks for it. Then the lookup logs an error, and the helper that the getter uses
 * decides whether the caller gets null or a substitute. Areas and upgrades are returned by
 * reference instead, so without a substitute they must throw.
 */
#include "game/rules/building_data_ui.h"

#include "engine/base/errors.h"
#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"

namespace Game {

namespace {

using SpriteReference = BuildingDataUI::SpriteReference;

void LogMissing(std::string_view message, std::string_view what) {
  engine::GetService<engine::Logger>().Log(engine::LogType::Error,
                                           std::string(message) + std::string(what));
}

// Stays silent on a gap, so callers that want an error logged must check first. It also spares
// them from operator[], which a const map doesn't have.
template <typename Key>
SpriteReference Find(const std::map<Key, SpriteReference>& sprites, Key key) {
  const auto found = sprites.find(key);
  return found != sprites.end() ? found->second : nullptr;
}

// For kinds where another sprite would mislead: a gap gives null, so callers must handle that.
template <typename Key>
SpriteReference FindOrReport(const std::map<Key, SpriteReference>& sprites, Key key,
                             std::string_view message) {
  if (!sprites.contains(key)) {
    LogMissing(message, engine::GetEnumerationName(key));
  }
  return Find(sprites, key);
}

// Without an entry for Rank::Gold1, for example, this logs the error and returns the sprite for
// Bronze3. The result is still null if the fallback has no entry either, or if the key's entry
// itself holds null. Neither of these cases logs anything more.
template <typename Key>
SpriteReference FindWithFallback(const std::map<Key, SpriteReference>& sprites, Key key,
                                 Key fallback, std::string_view message) {
  if (sprites.contains(key)) {
    return Find(sprites, key);
  }
  LogMissing(message, engine::GetEnumerationName(key));
  return Find(sprites, fallback);
}

}  // namespace

void ActivityItemData::Describe(engine::TypeBuilder<ActivityItemData>& type) {
  type.Member("ItemId", &ActivityItemData::itemId);
  ENGINE_MEMBERS(ActivityItemData, itemSprite);
}

void BuildingUiData::Describe(engine::TypeBuilder<BuildingUiData>& type) {
  // The name is spelled out because it differs from the member's in its first letter.
  type.Member("AreaId", &BuildingUiData::areaId);
  ENGINE_MEMBERS(BuildingUiData, activityItemDatas, areaSprite);
}

void BuildingDataUI::Describe(engine::TypeBuilder<BuildingDataUI>& type) {
  type.Base<engine::DataAsset>();
  ENGINE_MEMBERS(BuildingDataUI, upgradesTypeWithSprites_, powerUpTypeWithSprites_, rankSprites_,
                 skillSprites_, archetypeTypeWithSprites_, storeTypeWithSprites_);
  type.Member("BuildingUiDatas", &BuildingDataUI::buildingUiDatas_);
  ENGINE_MEMBERS(BuildingDataUI, locked_);
}
ENGINE_REGISTER_TYPE(BuildingDataUI);

SpriteReference BuildingDataUI::GetSpriteForUpgradeType(UpgradeType upgradeType) const {
  return FindWithFallback(upgradesTypeWithSprites_, upgradeType, UpgradeType::Capacity,
                          "No Data for upgrade type ");
}

SpriteReference BuildingDataUI::GetSpriteForPowerUp(PowerUp powerUp) const {
  // Null means that there is no power-up, so a missing sprite is no error.
  if (powerUp == PowerUp::Null) {
    return Find(powerUpTypeWithSprites_, powerUp);
  }
  return FindWithFallback(powerUpTypeWithSprites_, powerUp, PowerUp::Null,
                          "No Sprite for powerup type ");
}

SpriteReference BuildingDataUI::GetSpriteForRank(Rank rank) const {
  return FindWithFallback(rankSprites_, rank, Rank::Bronze3, "No Sprite for rank type ");
}

SpriteReference BuildingDataUI::GetSpriteForSkill(Skill skill) const {
  return FindWithFallback(skillSprites_, skill, Skill::Player_Skill_Pitching_01,
                          "No Sprite for skill type ");
}

SpriteReference BuildingDataUI::GetArchetypeSprite(PlayerArchetype archetype) const {
  return FindOrReport(archetypeTypeWithSprites_, archetype, "No Data for archetype type ");
}

SpriteReference BuildingDataUI::GetStoretypeSprite(StoreType storeType) const {
  return FindOrReport(storeTypeWithSprites_, storeType, "No Data for store type ");
}

// The reference points into buildingUiDatas_, so it is valid only while this asset exists and the
// vector is unchanged. If two entries have the same area, the first one wins.
const BuildingUiData& BuildingDataUI::GetDataForArea(AreaId areaId) const {
  for (const BuildingUiData& data : buildingUiDatas_) {
    if (data.areaId == areaId) {
      return data;
    }
  }
  // Log before the check below, so that the log names the area even if this throws.
  LogMissing("No Data for area ", engine::GetEnumerationName(areaId));
  if (buildingUiDatas_.empty()) {
    throw engine::InvalidOperationError("BuildingDataUI has no areas.");
  }
  // The sprites of another area are better than none.
  return buildingUiDatas_.front();
}

// Searches all entries of the area in order. If the area's first entry has upgrades A and B and
// its second has C, then C is found in the second.
const ActivityItemData& BuildingDataUI::GetDataForUpgrade(AreaId areaId,
                                                          std::string_view upgradeId) const {
  // Don't stop at the area's first entry, because the area can have several.
  for (const BuildingUiData& data : buildingUiDatas_) {
    if (data.areaId != areaId) {
      continue;
    }
    for (const ActivityItemData& item : data.activityItemDatas) {
      if (engine::EqualsIgnoringCase(item.itemId, upgradeId)) {
        return item;
      }
    }
  }
  LogMissing("No Data for ",
             engine::GetEnumerationName(areaId) + " with the upgrade Id " + std::string(upgradeId));
  // Only the first area's upgrades can be the substitute. If its list is empty, this throws even
  // if later areas have upgrades. Both checks are needed, because front() on an empty vector is
  // undefined behaviour.
  if (buildingUiDatas_.empty() || buildingUiDatas_.front().activityItemDatas.empty()) {
    throw engine::InvalidOperationError("The first area has no sprite for an upgrade.");
  }
  // The sprite of another upgrade is better than none.
  return buildingUiDatas_.front().activityItemDatas.front();
}

}  // namespace Game
