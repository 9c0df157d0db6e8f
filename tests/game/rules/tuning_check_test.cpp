#include "game/rules/tuning_check.h"

#include "engine/assets/resource_library.h"
#include "engine/base/errors.h"
#include "engine/type/json.h"
#include "engine/type/json_context.h"
#include "game/rules/areas.h"
#include "game/rules/tuning_areas.h"
#include "tests/application_fixture.h"

namespace Game {
namespace TuningCheckTests {

class TuningCheckTest : public tests::ApplicationFixture {
 protected:
  using Problems = std::vector<std::string>;

  static engine::Ref<MetaDataStorageIdle> LoadShipped() {
    engine::GetService<engine::ApplicationFacts>().authoredDataFolder =
        std::filesystem::absolute("data");
    return engine::GetService<engine::ResourceLibrary>().Load<MetaDataStorageIdle>(
        "data_game_tuning");
  }
  static std::size_t FindArea(const MetaDataStorageIdle& storage, AreaId area) {
    const auto rows = storage.GetDataStorage<MetaDataStorageIdleAreasController>();
    return std::ranges::find(rows, area, [](const auto& row) { return row->areaId; }) -
           rows.begin() + 1;
  }
};

TEST_F(TuningCheckTest, ShippedTuningDataHasNoMistakes) {
  const TuningCheck check(*LoadShipped());
  EXPECT_EQ(check.GetProblems(), Problems());
  EXPECT_NO_THROW(check.ThrowIfInvalid());
}

TEST_F(TuningCheckTest, ReportsEachMistakeWithItsTableAndRow) {
  struct Case {
    std::string table;
    // Counts from 1, as in the complaints.
    std::size_t row;
    std::string member;
    engine::Json value;
    // The complaint, without the name of the table.
    std::string problem;
  };
  const engine::Ref<MetaDataStorageIdle> storage = LoadShipped();
  // Find these rows, because their numbers change when areas are added.
  const std::size_t training = FindArea(*storage, AreaId::Area_Training_01);
  const std::size_t vendor = FindArea(*storage, AreaId::Area_Vendor_SA1);
  const std::string south = "BaseballAreaSouthStand";
  const std::vector<Case> cases = {
      {"Globals", 1, "cycleTime", 0, ", row 1 (Globals): cycleTime must be above 0."},
      {"Globals", 1, "maximumOfflineTime", 5, ", row 1 (Globals): The times of an absence must"},
      {"Globals", 1, "offlineAdvertMultiplier", 0, ", row 1 (Globals): offlineAdvertMultiplier"},
      {"GameGlobals", 1, "averageMatchTime", 0, ", row 1 (Globals): averageMatchTime must be"},
      {"GameGlobals", 1, "oppPowerBaseline", 0, ", row 1 (Globals): oppPowerBaseline must be"},
      {"GameGlobals", 1, "baseTicketValue", 0, ", row 1 (Globals): baseTicketValue must be"},
      {"GameGlobals", 1, "baseRunSpeed", 0, ", row 1 (Globals): What players do on the field"},
      {"GameGlobals", 1, "epicPackCost", -1, ", row 1 (Globals): The packs need prices."},
      {"AreasController", 2, "areaId", "Area_Stand_S", ": The row of Area_Stand_W is missing."},
      {"AreasController", 2, "areaId", "Area_Stand_S", ", row 2 (Area_Stand_S): An earlier row"},
      {"AreasController", 2, "areaId", "Area_Null", ", row 2 (Area_Null): Nothing in the game"},
      {"AreasController", 2, "areaClass", "Area_Store", ", row 2 (Area_Stand_W): The areaClass"},
      {"AreasController", 2, "cost", -1, ", row 2 (Area_Stand_W): The cost is no price."},
      {"AreasController", 5, "cost", 0, ", row 5 (Area_Store_W1): A store must have a price"},
      {"AreasController", 1, "cost", 5, ": No stand is free"},
      {"AreasController", training, "baseRate", 100, " (Area_Training_01): Fully upgraded"},
      {"AreasController", 5, "upgradeTable", "odd",
       ", row 5 (Area_Store_W1): Its upgrade store_co"},
      {"AreasController", 5, "upgrades", engine::Json::array(),
       ", row 5 (Area_Store_W1): It has no"},
      {"AreasController", 5, "requiredSeats", "odd", ", row 5 (Area_Store_W1): The requiredStand"},
      {"AreasController", vendor, "requiredStand", "Area_Null", " (Area_Vendor_SA1): The required"},
      {"AreasModifier", 3, "areaId", "Area_Stand_S", ": The row of Area_Stand_E is missing."},
      {south, 1, "itemId", "", ", row 1 (): It has no itemId."},
      {south, 1, "itemId", "odd", ", row 1 (odd): No area has this upgrade."},
      {south, 5, "itemId", "odd", ", row 6 (stand_seats_a1): Its other levels stand apart"},
      {south, 1, "level", 1, ", row 1 (stand_seats_a1): The first level must be level 0."},
      {south, 1, "isActiveLevel", false, ", row 1 (stand_seats_a1): The first level must be act"},
      {south, 3, "level", 7, ", row 3 (stand_seats_a1): Its level must be one above"},
      {south, 3, "isActiveLevel", false, ", row 4 (stand_seats_a1): An active level follows"},
      {south, 3, "cost", -1, ", row 3 (stand_seats_a1): The cost is no price."},
      {south, 3, "miscGain", 99, ", row 3 (stand_seats_a1): A total is not the sum"},
      {"UpgradeSkills", 1, "level", 1, ", row 1 (Player_Skill_Pitching_01): The first level"},
      {"SkillsCost", 1, "levelDiff", 2, ", row 1 (Common_0): The levelDiff of a rarity must"},
      {"SkillsCost", 1, "skillPointCost", 0, ", row 1 (Common_0): The skillPointCost must be"},
      {"SkillsCost", 3, "rarity", "Epic", ", row 4 (Common_3): The other rows of its rarity"},
      {"Players", 2, "playerID", "Player_T1_AllRounder_1", ": The row of Player_T1_AllRounder_2"},
      {"Players", 1, "runningLevel", 500, ", row 1 (Player_T1_AllRounder_1): It starts with"},
      {"Players", 1, "packSpawnWeight", -1, ", row 1 (Player_T1_AllRounder_1): The packSpawn"},
      {"Players", 1, "powerUp", "Bunt1", ", row 1 (Player_T1_AllRounder_1): It has a powerUp"},
      {"Players", 9, "powerUses", 0, ", row 9 (Player_T2_AllRounder_1): Its power-up has no"},
      {"Players", 1, "unlockedAtStart", false, ": Fewer than nine cards are owned"},
      {"Players", 8, "inGame", false, ": No Pitcher is owned from the start."},
      {"PlayerArchetypes", 1, "runningWeight", 3, ", row 1 (Fielder): The weights must sum up"},
      {"ELORanking", 1, "pointsRequired", 5, ", row 1 (Bronze3): The pointsRequired must be 0"},
      {"ELORanking", 3, "pointsRequired", 20, ", row 3 (Bronze1): The pointsRequired must be 0"},
      {"ELORanking", 3, "pointsLost", 2, ", row 3 (Bronze1): Won matches must add points"},
      {"ELORanking", 3, "epicPlayers", 2, ", row 3 (Bronze1): An opponent must have nine"},
      {"ELORanking", 3, "epicPlayers", 13, ", row 3 (Bronze1): There are not so many cards of"},
      {"World", 2, "id", "", ", row 2 (world_harbour): It has no id."},
      {"World", 2, "id", "world_capital", ", row 3 (world_capital): An earlier row"},
      {"World", 2, "unlockDependency", "Bar", ", row 2 (world_harbour): The unlockDependency"},
      {"World", 2, "unlockCost", -5, ", row 2 (world_harbour): Its price and the money"},
      {"HardCurrencyItem", 1, "levelList", engine::Json::array(), ", row 1 (Level 0): It has no"},
      {"Spin", 1, "type", "RecruitsCargo", ", row 1 (RecruitsCargo 120): The wheel cannot pay"},
      {"Spin", 1, "probability", -1, ", row 1 (Reward 120): The value must be above 0"},
  };
  engine::JsonContext context;
  for (const Case& mistake : cases) {
    const std::string table = "MetaDataStorageIdle" + mistake.table;
    std::vector<engine::Ref<MetaDataStorageNodeIdle>> rows =
        storage->GetDataStorage<MetaDataStorageNodeIdle>();
    std::erase_if(rows, [&](const auto& row) { return row->GetStorageIdentifier() != table; });
    ASSERT_GE(rows.size(), mistake.row) << table;
    const engine::TypedAddress row = engine::GetTypedAddress(*rows[mistake.row - 1]);
    const engine::Member* const member = row.type->FindMember(mistake.member);
    ASSERT_NE(member, nullptr) << mistake.member;

    const engine::Json sound = member->Write(row.address, context);
    member->Read(row.address, mistake.value, context);
    const Problems problems = TuningCheck(*storage).GetProblems();
    member->Read(row.address, sound, context);
    EXPECT_TRUE(std::any_of(problems.begin(), problems.end(),
                            [&](const std::string& problem) {
                              return problem.starts_with(table) &&
                                     problem.find(mistake.problem) != std::string::npos;
                            }))
        << "Expected: " << table << mistake.problem
        << "\nFound: " << testing::PrintToString(problems);
  }
}

TEST_F(TuningCheckTest, ReportsMissingTables) {
  WriteData("resources/bare.json", R"({ "object": { "name": "bare", "components": [
      { "type": "MetaDataStorageIdle", "asset": "rows" } ] } })");
  WriteData("resources/rows.json", R"({ "type": "MetaDataStorageIdleAsset" })");
  const TuningCheck check(
      *engine::GetService<engine::ResourceLibrary>().Load<MetaDataStorageIdle>("bare"));
  const Problems& problems = check.GetProblems();
  for (const std::string expected :
       {"MetaDataStorageIdleGlobals: There must be exactly one row.",
        "MetaDataStorageIdleAreasModifier: The row of Area_Stand_S is missing.",
        "MetaDataStorageIdleUpgradeSkills: The levels of Player_Skill_Running_01 are missing.",
        "MetaDataStorageIdleSkillsCost: The rows of Epic are missing.",
        "MetaDataStorageIdlePlayers: The rarity Rare has no Pitcher.",
        "MetaDataStorageIdleELORanking: The row of GrandMaster is missing.",
        "MetaDataStorageIdleWorld: There are no rows.",
        "MetaDataStorageRewardedVideo: The row of SkillPointBoost is missing."}) {
    EXPECT_NE(std::find(problems.begin(), problems.end(), expected), problems.end()) << expected;
  }
  EXPECT_THROW(check.ThrowIfInvalid(), engine::InvalidOperationError);
}

}  // namespace TuningCheckTests
}  // namespace Game
