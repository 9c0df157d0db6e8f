#include <set>

#include "engine/assets/resource_library.h"
#include "engine/type/type_builder.h"
#include "game/rules/areas.h"
#include "game/rules/building_data_ui.h"
#include "game/rules/customisation_data.h"
#include "game/rules/player_index.h"
#include "game/rules/store_type.h"
#include "game/rules/tuning_areas.h"
#include "game/rules/tuning_players.h"
#include "game/rules/tuning_rewards.h"
#include "game/stadium/buildings/building.h"
#include "tests/application_fixture.h"

namespace Game {
namespace RulesTests {

// Saved games, tuning data and texts contain these names, and some of the values.
TEST(RulesTest, EnumeratorsKeepTheirStoredNamesAndValues) {
  const auto check = [](auto value, int number, const std::string& name) {
    EXPECT_EQ(static_cast<int>(value), number) << name;
    EXPECT_EQ(engine::GetEnumerationName(value), name);
  };
  check(PlayerIndex::Player_T2_AllRounder_1, 8, "Player_T2_AllRounder_1");
  check(PlayerIndex::Player_T4_Pitcher_1, 31, "Player_T4_Pitcher_1");
  check(PlayerIndex::Player_T3_Event_Reaper, 35, "Player_T3_Event_Reaper");
  check(PlayerIndex::Player_T4_PowerHitter_2, 47, "Player_T4_PowerHitter_2");
  check(Rank::GrandMaster, 15, "GrandMaster");
  check(TeamColours::Team16, 15, "Team16");
  check(PowerUp::Fielding1, 15, "Fielding1");
  check(PlayerGender::Male3_Paint, 17, "Male3_Paint");
  check(StoreType::Ticket, 6, "Ticket");
  check(AreaId::Area_Training_01, 9, "Area_Training_01");
  check(AreaId::Area_Vendor_NA2, 24, "Area_Vendor_NA2");
  check(IdleUpgrade::DeliveryCapacity2, 15, "DeliveryCapacity2");
  check(IdleModifier::DeliveryCapacity2Cost, 16, "DeliveryCapacity2Cost");
  check(MetaDataStorageRewardedVideo::Type::Undefined, 5, "Undefined");
}

class RulesAssetTest : public tests::ApplicationFixture {
 protected:
  template <typename Asset>
  engine::Ref<Asset> Load(const std::string& json) {
    for (const char* name : {"first", "second", "third"}) {
      WriteData("resources/" + std::string(name) + ".json", R"({ "type": "Sprite" })");
    }
    WriteData("resources/pictures.json", json);
    return engine::GetService<engine::ResourceLibrary>().Load<Asset>("pictures");
  }
  static engine::Ref<engine::Sprite> Picture(const std::string& name) {
    return engine::GetService<engine::ResourceLibrary>().Load<engine::Sprite>(name);
  }
};

TEST_F(RulesAssetTest, ReadsACardsArchetypeFromItsName) {
  MetaDataStorageIdlePlayers card;
  for (const auto& [index, archetype] :
       {std::pair(PlayerIndex::Player_T2_PowerHitter_1, PlayerArchetype::PowerHitter),
        std::pair(PlayerIndex::Player_T1_AccurateHitter_1, PlayerArchetype::AccurateHitter),
        std::pair(PlayerIndex::Player_T4_Fielder_3, PlayerArchetype::Fielder),
        std::pair(PlayerIndex::Player_T3_Event_Hotdog, PlayerArchetype::AllRounder)}) {
    card.playerID = index;
    EXPECT_EQ(card.GetArchetype(), archetype) << engine::GetEnumerationName(index);
  }
}

TEST_F(RulesAssetTest, UsesAFallbackIfAPictureIsMissing) {
  const auto data = Load<BuildingDataUI>(R"({ "type": "BuildingDataUI",
      "powerUpTypeWithSprites": { "Null": "first", "Team1": "second" },
      "rankSprites": { "Bronze3": "second" },
      "storeTypeWithSprites": { "Kit01": "third" },
      "BuildingUiDatas": [
        { "AreaId": "Area_Store_W1", "activityItemDatas": [
            { "ItemId": "counter", "itemSprite": "first" } ] },
        { "AreaId": "Area_Stand_S" },
        { "AreaId": "Area_Stand_S", "activityItemDatas": [
            { "ItemId": "stand_seats_a1", "itemSprite": "third" } ] } ] })");
  EXPECT_EQ(data->GetSpriteForPowerUp(PowerUp::Team1), Picture("second"));
  EXPECT_EQ(data->GetSpriteForPowerUp(PowerUp::Fireball1), Picture("first"));
  EXPECT_EQ(data->GetSpriteForRank(Rank::Gold1), Picture("second"));
  EXPECT_EQ(data->GetStoretypeSprite(StoreType::Kit01), Picture("third"));
  EXPECT_FALSE(data->GetStoretypeSprite(StoreType::Ticket));
  EXPECT_EQ(data->GetDataForArea(AreaId::Area_Training_01).areaId, AreaId::Area_Store_W1);
  EXPECT_EQ(data->GetDataForUpgrade(AreaId::Area_Stand_S, "STAND_SEATS_A1").itemSprite,
            Picture("third"));
  EXPECT_EQ(data->GetDataForUpgrade(AreaId::Area_Stand_S, "other").itemId, "counter");
}

TEST_F(RulesAssetTest, UsesTheFirstUniformOfATeam) {
  const auto data = Load<CustomisationData>(R"({ "type": "CustomisationData",
      "homePlayerInfo": { "Male1": { "cardSprite": "first", "faceSprite": "second" } },
      "playerCardSprites": { "Player_T1_Pitcher_1": { "cardSprite": "third", "bgSprite": "first" } },
      "uniformSprites": [ { "teamId": "Team3", "sprite": "second" },
                          { "teamId": "Team3", "sprite": "third" } ] })");
  EXPECT_EQ(data->GetUniformForTeam(TeamColours::Team3), Picture("second"));
  EXPECT_FALSE(data->GetUniformForTeam(TeamColours::Team1));
  EXPECT_EQ(data->GetPlayerFaceSprite(PlayerGender::Male1), Picture("second"));
  EXPECT_EQ(data->GetPlayerCardSprite(PlayerIndex::Player_T1_Pitcher_1), Picture("third"));
  EXPECT_FALSE(data->GetPlayerCardSprite(PlayerGender::Female1));
}

// Checks that each value has a picture of its own. A fallback picture would appear twice.
template <typename Enumeration, typename Find>
void ExpectOwnPictures(Find find) {
  std::set<const engine::Sprite*> pictures;
  for (const Enumeration value : engine::GetEnumerationValues<Enumeration>()) {
    const engine::Ref<engine::Sprite> picture = find(value);
    EXPECT_TRUE(picture && pictures.insert(picture.Get()).second)
        << engine::GetEnumerationName(value);
  }
}

TEST_F(RulesAssetTest, EverythingInTheGameHasItsOwnPicture) {
  engine::GetService<engine::ApplicationFacts>().authoredDataFolder =
      std::filesystem::absolute("data");
  engine::ResourceLibrary& library = engine::GetService<engine::ResourceLibrary>();
  const auto data = library.Load<BuildingDataUI>("game/building_pictures");
  ExpectOwnPictures<UpgradeType>([&](auto type) { return data->GetSpriteForUpgradeType(type); });
  ExpectOwnPictures<PowerUp>([&](auto powerUp) { return data->GetSpriteForPowerUp(powerUp); });
  ExpectOwnPictures<Rank>([&](auto rank) { return data->GetSpriteForRank(rank); });
  ExpectOwnPictures<Skill>([&](auto skill) { return data->GetSpriteForSkill(skill); });
  ExpectOwnPictures<PlayerArchetype>([&](auto kind) { return data->GetArchetypeSprite(kind); });
  ExpectOwnPictures<StoreType>([&](auto type) { return data->GetStoretypeSprite(type); });
  EXPECT_TRUE(data->GetLockedSprite());
  for (const auto& area : library.Load<MetaDataStorageIdle>("data_game_tuning")
                              ->GetDataStorage<MetaDataStorageIdleAreasController>()) {
    const BuildingUiData& pictures = data->GetDataForArea(area->areaId);
    EXPECT_TRUE(pictures.areaId == area->areaId && pictures.areaSprite)
        << engine::GetEnumerationName(area->areaId);
    for (const std::string& upgrade : area->upgrades) {
      const ActivityItemData& picture = data->GetDataForUpgrade(area->areaId, upgrade);
      EXPECT_TRUE(picture.itemId == upgrade && picture.itemSprite) << upgrade;
    }
  }

  const auto looks = library.Load<CustomisationData>("game/customisation");
  ExpectOwnPictures<TeamColours>([&](auto team) { return looks->GetUniformForTeam(team); });
  ExpectOwnPictures<PlayerGender>([&](auto body) { return looks->GetPlayerFaceSprite(body); });
  ExpectOwnPictures<PlayerIndex>([&](auto card) { return looks->GetPlayerCardSprite(card); });
  EXPECT_TRUE(looks->GetPlayerCardBgSprite(PlayerIndex::Player_T4_Pitcher_2));
}

// The game decodes pictures only when it draws them, so it would report a damaged one late.
TEST_F(RulesAssetTest, AllPicturesCanBeDecoded) {
  engine::GetService<engine::ApplicationFacts>().authoredDataFolder =
      std::filesystem::absolute("data");
  engine::ResourceLibrary& library = engine::GetService<engine::ResourceLibrary>();
  for (const std::string& name : library.FindNames("art")) {
    EXPECT_FALSE(library.Load<engine::Texture>(name)->GetPixels().empty()) << name;
  }
}

TEST_F(RulesAssetTest, EveryAreaHasABuildingInTheStadium) {
  engine::GetService<engine::ApplicationFacts>().authoredDataFolder =
      std::filesystem::absolute("data");
  const auto stadium = engine::GetService<engine::ResourceLibrary>().Load<engine::SceneObject>(
      "world/buildings/areas");
  std::vector<AreaId> areas = {AreaId::Area_Null};
  for (const auto& building :
       stadium->GetComponentsInChildren<Building>(engine::Inactive::Include)) {
    areas.push_back(building->GetAreaId());
  }
  std::ranges::sort(areas);
  EXPECT_EQ(areas, engine::GetEnumerationValues<AreaId>());
}

}  // namespace RulesTests
}  // namespace Game
