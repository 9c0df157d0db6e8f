#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/data_asset.h"
#include "engine/pictures/sprite.h"
#include "game/rules/area_id.h"
#include "game/rules/enums.h"
#include "game/rules/upgrades.h"

namespace Game {

// The sprite for one upgrade of an area.
struct ActivityItemData {
  static void Describe(engine::TypeBuilder<ActivityItemData>& type);

  std::string itemId;
  engine::Ref<engine::Sprite> itemSprite;
};

// The sprites for one area.
struct BuildingUiData {
  static void Describe(engine::TypeBuilder<BuildingUiData>& type);

  AreaId areaId = noArea;
  std::vector<ActivityItemData> activityItemDatas;
  engine::Ref<engine::Sprite> areaSprite;
};

// The sprites for areas, upgrades, ranks, skills, power-ups and so on. If a sprite is missing, an
// error is logged, and most functions return another sprite of the same kind instead.
class BuildingDataUI final : public engine::DataAsset {
 public:
  using SpriteReference = engine::Ref<engine::Sprite>;

  static void Describe(engine::TypeBuilder<BuildingDataUI>& type);

  SpriteReference GetSpriteForUpgradeType(UpgradeType upgradeType) const;
  SpriteReference GetSpriteForPowerUp(PowerUp powerUp) const;
  SpriteReference GetSpriteForRank(Rank rank) const;
  SpriteReference GetSpriteForSkill(Skill skill) const;
  SpriteReference GetArchetypeSprite(PlayerArchetype archetype) const;
  SpriteReference GetStoretypeSprite(StoreType storeType) const;
  const SpriteReference& GetLockedSprite() const { return locked_; }

  // Returns the first area's data if there is none for `areaId`. Throws InvalidOperationError if
  // there are no areas.
  const BuildingUiData& GetDataForArea(AreaId areaId) const;
  // `upgradeId` may be in upper or lower case. If there is no such upgrade, returns the first
  // upgrade of the first area, or throws InvalidOperationError if that doesn't exist either.
  const ActivityItemData& GetDataForUpgrade(AreaId areaId, std::string_view upgradeId) const;

 private:
  std::map<UpgradeType, SpriteReference> upgradesTypeWithSprites_;
  std::map<PowerUp, SpriteReference> powerUpTypeWithSprites_;
  std::map<Rank, SpriteReference> rankSprites_;
  std::map<Skill, SpriteReference> skillSprites_;
  std::map<PlayerArchetype, SpriteReference> archetypeTypeWithSprites_;
  std::map<StoreType, SpriteReference> storeTypeWithSprites_;
  std::vector<BuildingUiData> buildingUiDatas_;
  SpriteReference locked_;
};

}  // namespace Game
