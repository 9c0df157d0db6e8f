/*
 * Checks the shipped pictures against the enumerations and tuning tables of the rules. For each
 * enumeration, a lookup is called with every value, and no two values may end up with the same
 * texture. For upgrades, the ids come from the tuning rows of an area, and the picture data must
 * return an entry with that same id. A new enumerator or tuning row is therefore checked without a
 * change here, but a new tuning table needs its own call.
 */
#include <set>

#include "engine/assets/resource_library.h"
#include "game/rules/building_data_ui.h"
#include "game/rules/customisation_data.h"
#include "game/rules/tuning_areas.h"
#include "tests/application_fixture.h"

namespace Game {
namespace PicturesTests {

// The shipped data has a picture of its own for everything that the rules name.
class PicturesTest : public tests::ApplicationFixture {
 protected:
  PicturesTest() {
    engine::GetService<engine::ApplicationFacts>().authoredDataFolder =
        std::filesystem::absolute("data");
  }

  // Collects the textures in a set, where inserting one a second time reports false. Textures are
  // compared rather than sprites, so two sprites on one texture count as shared.
  template <typename Enumeration, typename Find>
  static void ExpectEach(const Find& find) {
    std::set<const engine::Texture*> seen;
    for (const Enumeration value : engine::GetEnumerationValues<Enumeration>()) {
      const engine::Ref<engine::Sprite> sprite = find(value);
      // Must be an ASSERT, because the next line uses the sprite. It ends the check of this
      // enumeration at the first missing picture, while the test goes on with the next
      // enumeration.
      ASSERT_TRUE(sprite && sprite->GetTexture()) << engine::GetEnumerationName(value);
      EXPECT_TRUE(seen.insert(sprite->GetTexture().Get()).second)
          << engine::GetEnumerationName(value) << " shares its picture.";
    }
  }

  // Looks up each row of one tuning table in each of the given areas. A lookup that finds nothing
  // can return the entry of another upgrade, so only comparing the ids shows that the right one
  // was found.
  template <typename Row>
  static void ExpectUpgrades(const BuildingDataUI& data, const std::vector<AreaId>& areas) {
    for (const auto& row : Load<MetaDataStorageIdle>("data_game_tuning")->GetDataStorage<Row>()) {
      for (const AreaId area : areas) {
        EXPECT_EQ(data.GetDataForUpgrade(area, row->itemId).itemId, row->itemId);
      }
    }
  }

  template <typename Asset>
  static engine::Ref<Asset> Load(const char* path) {
    return engine::GetService<engine::ResourceLibrary>().Load<Asset>(path);
  }
};

TEST_F(PicturesTest, OfTheStadium) {
  const engine::Ref<BuildingDataUI> data = Load<BuildingDataUI>("pictures/buildings");
  ExpectEach<UpgradeType>([&](UpgradeType type) { return data->GetSpriteForUpgradeType(type); });
  ExpectEach<PowerUp>([&](PowerUp powerUp) { return data->GetSpriteForPowerUp(powerUp); });
  ExpectEach<Rank>([&](Rank rank) { return data->GetSpriteForRank(rank); });
  ExpectEach<Skill>([&](Skill skill) { return data->GetSpriteForSkill(skill); });
  ExpectEach<PlayerArchetype>([&](PlayerArchetype type) { return data->GetArchetypeSprite(type); });
  ExpectEach<StoreType>([&](StoreType type) { return data->GetStoretypeSprite(type); });
  ExpectEach<AreaId>([&](AreaId area) { return data->GetDataForArea(area).areaSprite; });
  EXPECT_TRUE(data->GetLockedSprite());
  using enum AreaId;
  ExpectUpgrades<MetaDataStorageIdleBaseballAreaSouthStand>(*data, {Area_Stand_S});
  ExpectUpgrades<MetaDataStorageIdleBaseballAreaWestStand>(*data, {Area_Stand_W});
  ExpectUpgrades<MetaDataStorageIdleBaseballAreaEastStand>(*data, {Area_Stand_E});
  ExpectUpgrades<MetaDataStorageIdleBaseballAreaNorthStand>(*data, {Area_Stand_N});
  // The four western stores share one tuning table, so each of its upgrades needs an entry in all
  // four areas.
  ExpectUpgrades<MetaDataStorageIdleBaseballAreaWestStores>(
      *data, {Area_Store_W1, Area_Store_W2, Area_Store_W3, Area_Store_W4});
  ExpectUpgrades<MetaDataStorageIdleBaseballAreaTrainingFacility>(*data, {Area_Training_01});
}

TEST_F(PicturesTest, OfTeamsAndPlayers) {
  const engine::Ref<CustomisationData> data = Load<CustomisationData>("pictures/customisation");
  ExpectEach<PlayerGender>([&](PlayerGender body) { return data->GetPlayerFaceSprite(body); });
  ExpectEach<PlayerIndex>([&](PlayerIndex card) { return data->GetPlayerCardSprite(card); });
  ExpectEach<TeamColours>([&](TeamColours team) { return data->GetUniformForTeam(team); });
  // Cards may share a background, so it only has to exist.
  for (const PlayerIndex card : engine::GetEnumerationValues<PlayerIndex>()) {
    EXPECT_TRUE(data->GetPlayerCardBgSprite(card)) << engine::GetEnumerationName(card);
  }
}

}  // namespace PicturesTests
}  // namespace Game
