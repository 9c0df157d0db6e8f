#include "engine/assets/resource_library.h"
#include "engine/type/type_builder.h"
#include "game/rules/building_data_ui.h"
#include "game/rules/customisation_data.h"
#include "game/rules/tuning_players.h"
#include "game/rules/tuning_rewards.h"
#include "tests/application_fixture.h"

namespace Game {
namespace RulesTests {

// Saved games, tuning data and texts hold the names, some of them the values.
TEST(RulesTest, StoredNamesAndValuesStay) {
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

TEST_F(RulesAssetTest, ACardsNameTellsItsArchetype) {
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

TEST_F(RulesAssetTest, WhatHasNoPictureGetsAStandIn) {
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

TEST_F(RulesAssetTest, TheFirstUniformOfATeamCounts) {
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

}  // namespace RulesTests
}  // namespace Game
