/*
 * Pins down the names and numbers of the rules' enumerations, and how picture lookups behave. The
 * asset tests write small JSON files and check which entry a lookup picks, and what it falls back
 * to if there is none. The shipped-data tests then load the real pictures and look for signs of
 * such a fallback: a picture that occurs twice, or an entry with another id than the one asked
 * for. So a change to a fallback rule affects both groups.
 */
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
  // Takes any of the enumerations. If GrandMaster moved from 15 to 16, the first check would fail,
  // and if it were renamed, the second.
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

// Loads assets that refer to the pictures "wanted", "other" and "fallback".
class RulesAssetTest : public tests::ApplicationFixture {
 protected:
  // Writes the three sprites before the asset that refers to them is loaded. The library's names
  // leave out the "resources" folder and the ending, so "resources/pictures.json" is loaded as
  // "pictures".
  template <typename Asset>
  engine::Ref<Asset> Load(const std::string& json) {
    for (const std::string name : {"wanted", "other", "fallback"}) {
      WriteData("resources/" + name + ".json", R"({ "type": "Sprite" })");
    }
    WriteData("resources/pictures.json", json);
    return engine::GetService<engine::ResourceLibrary>().Load<Asset>("pictures");
  }
  // The tests compare this with the result of a lookup, which works because loading a name again
  // gives the same sprite.
  static engine::Ref<engine::Sprite> Picture(const std::string& name) {
    return engine::GetService<engine::ResourceLibrary>().Load<engine::Sprite>(name);
  }
};

TEST_F(RulesAssetTest, ReadsACardsArchetypeFromItsName) {
  // Sets nothing but the id, so the archetype can come from nowhere else.
  const auto getArchetype = [](PlayerIndex name) {
    MetaDataStorageIdlePlayers card;
    card.playerID = name;
    return card.GetArchetype();
  };
  // Two archetypes end in "Hitter", so this part of the name alone can't decide between them.
  EXPECT_EQ(getArchetype(PlayerIndex::Player_T2_PowerHitter_1), PlayerArchetype::PowerHitter);
  EXPECT_EQ(getArchetype(PlayerIndex::Player_T1_AccurateHitter_1), PlayerArchetype::AccurateHitter);
  EXPECT_EQ(getArchetype(PlayerIndex::Player_T4_Fielder_3), PlayerArchetype::Fielder);
  // This name contains no archetype.
  EXPECT_EQ(getArchetype(PlayerIndex::Player_T3_Event_Hotdog), PlayerArchetype::AllRounder);
}

// The entry "Null" serves as the fallback: Fireball1 has no entry and gets the picture of "Null",
// while Team1 keeps its own.
TEST_F(RulesAssetTest, UsesTheNullPictureIfAPowerUpHasNoPicture) {
  const auto data = Load<BuildingDataUI>(R"({ "type": "BuildingDataUI",
      "powerUpTypeWithSprites": { "Null": "fallback", "Team1": "wanted" } })");
  EXPECT_EQ(data->GetSpriteForPowerUp(PowerUp::Team1), Picture("wanted"));
  EXPECT_EQ(data->GetSpriteForPowerUp(PowerUp::Fireball1), Picture("fallback"));
}

TEST_F(RulesAssetTest, UsesTheLowestRankIfARankHasNoPicture) {
  const auto data = Load<BuildingDataUI>(R"({ "type": "BuildingDataUI",
      "rankSprites": { "Bronze3": "fallback" } })");
  EXPECT_EQ(data->GetSpriteForRank(Rank::Gold1), Picture("fallback"));
}

// Unlike power-ups and ranks, a store type without an entry gives an empty reference, so callers
// must be ready for one.
TEST_F(RulesAssetTest, HasNoFallbackForThePicturesOfGoods) {
  const auto data = Load<BuildingDataUI>(R"({ "type": "BuildingDataUI",
      "storeTypeWithSprites": { "Kit01": "wanted" } })");
  EXPECT_EQ(data->GetStoretypeSprite(StoreType::Kit01), Picture("wanted"));
  EXPECT_FALSE(data->GetStoretypeSprite(StoreType::Ticket));
}

// The fallback is the first entry in the list, here Area_Store_W1. Area_Stand_S comes second, so
// finding it proves that the id is compared. Callers can recognise the fallback by its areaId,
// which differs from the one they asked for.
TEST_F(RulesAssetTest, UsesTheFirstAreaIfAnAreaHasNoPictures) {
  const auto data = Load<BuildingDataUI>(R"({ "type": "BuildingDataUI",
      "BuildingUiDatas": [ { "AreaId": "Area_Store_W1" }, { "AreaId": "Area_Stand_S" } ] })");
  EXPECT_EQ(data->GetDataForArea(AreaId::Area_Stand_S).areaId, AreaId::Area_Stand_S);
  EXPECT_EQ(data->GetDataForArea(AreaId::Area_Training_01).areaId, AreaId::Area_Store_W1);
}

// An area may have several entries. The first one here lists no upgrades, so the search must go on
// to the second instead of stopping at the first match of the area.
TEST_F(RulesAssetTest, FindsAnUpgradesPictureInAnyEntryOfItsArea) {
  const auto data = Load<BuildingDataUI>(R"({ "type": "BuildingDataUI",
      "BuildingUiDatas": [
        { "AreaId": "Area_Stand_S" },
        { "AreaId": "Area_Stand_S", "activityItemDatas": [
            { "ItemId": "stand_seats_a1", "itemSprite": "wanted" } ] } ] })");
  EXPECT_EQ(data->GetDataForUpgrade(AreaId::Area_Stand_S, "stand_seats_a1").itemSprite,
            Picture("wanted"));
}

// The entry "other" comes first on purpose. If the case mattered, the lookup would miss and fall
// back to it, and the pictures would differ.
TEST_F(RulesAssetTest, IgnoresTheCaseOfUpgrades) {
  const auto data = Load<BuildingDataUI>(R"({ "type": "BuildingDataUI",
      "BuildingUiDatas": [
        { "AreaId": "Area_Stand_S", "activityItemDatas": [
            { "ItemId": "other", "itemSprite": "other" },
            { "ItemId": "stand_seats_a1", "itemSprite": "wanted" } ] } ] })");
  EXPECT_EQ(data->GetDataForUpgrade(AreaId::Area_Stand_S, "STAND_SEATS_A1").itemSprite,
            Picture("wanted"));
}

// The fallback is the first upgrade of the first area in the list, even if the requested area has
// upgrades: asking for "other" in Area_Stand_S gives "counter" from Area_Store_W1, not
// "stand_seats_a1".
TEST_F(RulesAssetTest, UsesTheFirstUpgradeIfAnUpgradeHasNoPicture) {
  const auto data = Load<BuildingDataUI>(R"({ "type": "BuildingDataUI",
      "BuildingUiDatas": [
        { "AreaId": "Area_Store_W1", "activityItemDatas": [ { "ItemId": "counter" } ] },
        { "AreaId": "Area_Stand_S", "activityItemDatas": [ { "ItemId": "stand_seats_a1" } ] } ] })");
  EXPECT_EQ(data->GetDataForUpgrade(AreaId::Area_Stand_S, "other").itemId, "counter");
}

// Of two entries for one team, the earlier one wins. A team without an entry gets an empty
// reference, not the uniform of another team.
TEST_F(RulesAssetTest, UsesTheFirstUniformOfATeam) {
  const auto data = Load<CustomisationData>(R"({ "type": "CustomisationData",
      "uniformSprites": [ { "teamId": "Team3", "sprite": "wanted" },
                          { "teamId": "Team3", "sprite": "other" } ] })");
  EXPECT_EQ(data->GetUniformForTeam(TeamColours::Team3), Picture("wanted"));
  EXPECT_FALSE(data->GetUniformForTeam(TeamColours::Team1));
}

// Each entry holds "wanted" in the field that is asked for and "other" in its neighbour, so mixing
// up the two fields fails the test.
TEST_F(RulesAssetTest, FindsThePicturesOfFacesAndCards) {
  const auto data = Load<CustomisationData>(R"({ "type": "CustomisationData",
      "homePlayerInfo": { "Male1": { "cardSprite": "other", "faceSprite": "wanted" } },
      "playerCardSprites": { "Player_T1_Pitcher_1": { "cardSprite": "wanted", "bgSprite": "other" } }
      })");
  EXPECT_EQ(data->GetPlayerFaceSprite(PlayerGender::Male1), Picture("wanted"));
  EXPECT_EQ(data->GetPlayerCardSprite(PlayerIndex::Player_T1_Pitcher_1), Picture("wanted"));
  EXPECT_FALSE(data->GetPlayerCardSprite(PlayerGender::Female1)) << "The data has no such entry.";
}

// Uses the data that the game ships with.
class ShippedAssetTest : public tests::ApplicationFixture {
 protected:
  ShippedAssetTest() {
    engine::GetService<engine::ApplicationFacts>().authoredDataFolder =
        std::filesystem::absolute("data");
  }

  // Checks that each value has a picture of its own. A fallback picture would appear twice.
  template <typename Enumeration, typename FindPicture>
  static void ExpectOwnPictures(FindPicture findPicture) {
    // Holds the addresses of sprites, so two different sprites count as different pictures even if
    // they show the same texture.
    std::set<const engine::Sprite*> pictures;
    for (const Enumeration value : engine::GetEnumerationValues<Enumeration>()) {
      const engine::Ref<engine::Sprite> picture = findPicture(value);
      // The loop goes on after a failure, so one run lists every value with a problem. A missing
      // picture enters the set as null, so from the second missing one on, the check below fails
      // as well.
      EXPECT_TRUE(picture) << engine::GetEnumerationName(value) << " has no picture.";
      const bool isNewPicture = pictures.insert(picture.Get()).second;
      EXPECT_TRUE(isNewPicture) << engine::GetEnumerationName(value) << " has no own picture.";
    }
  }

  // Initialised before the constructor's body sets the data folder, so nothing may be loaded
  // through it in another member's initialiser.
  engine::ResourceLibrary& library_ = engine::GetService<engine::ResourceLibrary>();
};

TEST_F(ShippedAssetTest, EverythingInMenusHasItsOwnPicture) {
  const auto data = library_.Load<BuildingDataUI>("game/building_pictures");
  ExpectOwnPictures<UpgradeType>([&](auto type) { return data->GetSpriteForUpgradeType(type); });
  ExpectOwnPictures<PowerUp>([&](auto powerUp) { return data->GetSpriteForPowerUp(powerUp); });
  ExpectOwnPictures<Rank>([&](auto rank) { return data->GetSpriteForRank(rank); });
  ExpectOwnPictures<Skill>([&](auto skill) { return data->GetSpriteForSkill(skill); });
  ExpectOwnPictures<PlayerArchetype>([&](auto kind) { return data->GetArchetypeSprite(kind); });
  ExpectOwnPictures<StoreType>([&](auto type) { return data->GetStoretypeSprite(type); });
  EXPECT_TRUE(data->GetLockedSprite());
}

TEST_F(ShippedAssetTest, EveryAreaAndUpgradeHasAPicture) {
  const auto data = library_.Load<BuildingDataUI>("game/building_pictures");
  // Goes through the areas in the tuning data instead of the enumeration, because each row also
  // lists the upgrades that need pictures.
  for (const auto& area : library_.Load<MetaDataStorageIdle>("data_game_tuning")
                              ->GetDataStorage<MetaDataStorageIdleAreasController>()) {
    const BuildingUiData& pictures = data->GetDataForArea(area->areaId);
    // If there were no data for the area, this would be the data of another one.
    EXPECT_EQ(pictures.areaId, area->areaId);
    EXPECT_TRUE(pictures.areaSprite) << engine::GetEnumerationName(area->areaId);
    for (const std::string& upgrade : area->upgrades) {
      // An unknown upgrade gives the data of another one, as with areas. Comparing the ids shows
      // this even if that other entry has a picture.
      const ActivityItemData& picture = data->GetDataForUpgrade(area->areaId, upgrade);
      EXPECT_EQ(picture.itemId, upgrade);
      EXPECT_TRUE(picture.itemSprite) << upgrade;
    }
  }
}

TEST_F(ShippedAssetTest, EveryTeamAndCardHasItsOwnPicture) {
  const auto looks = library_.Load<CustomisationData>("game/customisation");
  ExpectOwnPictures<TeamColours>([&](auto team) { return looks->GetUniformForTeam(team); });
  ExpectOwnPictures<PlayerGender>([&](auto body) { return looks->GetPlayerFaceSprite(body); });
  ExpectOwnPictures<PlayerIndex>([&](auto card) { return looks->GetPlayerCardSprite(card); });
  // One card stands for all here, and its background only has to exist.
  EXPECT_TRUE(looks->GetPlayerCardBgSprite(PlayerIndex::Player_T4_Pitcher_2));
}

// The game decodes pictures only when it draws them, so it would report a damaged one late.
TEST_F(ShippedAssetTest, AllPicturesCanBeDecoded) {
  for (const std::string& name : library_.FindNames("art")) {
    // Asking for the pixels forces the decoding. A picture without any pixels counts as damaged.
    EXPECT_FALSE(library_.Load<engine::Texture>(name)->GetPixels().empty()) << name;
  }
}

TEST_F(ShippedAssetTest, EveryAreaHasOneBuildingInTheStadium) {
  const auto stadium = library_.Load<engine::SceneObject>("world/buildings/areas");
  std::vector<AreaId> areasOfBuildings;
  // Includes inactive objects, so that a building that is switched off in the data is still
  // counted.
  for (const auto& building :
       stadium->GetComponentsInChildren<Building>(engine::Inactive::Include)) {
    areasOfBuildings.push_back(building->GetAreaId());
  }
  // The order of the buildings in the stadium doesn't matter, so they are sorted to match the list
  // of all areas.
  std::ranges::sort(areasOfBuildings);
  std::vector<AreaId> allAreas = engine::GetEnumerationValues<AreaId>();
  // This value stands for the absence of an area, so no building may have it. If one did, the
  // lists would differ.
  std::erase(allAreas, noArea);
  // Comparing whole lists finds a missing building as well as a duplicate: a second one for
  // Area_Stand_S would make the first list longer by one.
  EXPECT_EQ(areasOfBuildings, allAreas);
}

}  // namespace RulesTests
}  // namespace Game
