/*
 * Proves that TuningCheck accepts the shipped tuning data and names the right problem when a value
 * is wrong. A test describes one mistake as a Change. The fixture writes it into the loaded
 * storage, runs a new TuningCheck and restores the shipped value, so the next expectation starts
 * from correct data again. Expected texts contain row numbers and names from the shipped tables,
 * so reordering those rows means adapting the tests. The last test uses a storage without any rows
 * instead.
 */
#include "game/rules/tuning_check.h"

#include "engine/assets/resource_library.h"
#include "engine/base/errors.h"
#include "engine/type/json.h"
#include "engine/type/json_context.h"
#include "game/rules/areas.h"
#include "game/rules/tuning_areas.h"
#include "game/rules/tuning_rewards.h"
#include "tests/application_fixture.h"

namespace Game {
namespace TuningCheckTests {

using Problems = std::vector<std::string>;

// Changes single values of the tuning data that the game ships with.
class TuningCheckTest : public tests::ApplicationFixture {
 protected:
  // The tests fill this by position, as in {"Globals", 1, "cycleTime", 0}, so the order of the
  // members matters.
  struct Change {
    // Without the prefix MetaDataStorageIdle.
    std::string table;
    // Counts from 1, like in the problems.
    std::size_t row;
    // Must be spelled as in the type's reflection data. FindProblemsAfter throws if there is no
    // such member.
    std::string member;
    // Has the form that the member's Read accepts: enumerators are given by name, such as
    // "Area_Store", and lists as arrays.
    engine::Json value;
  };

  TuningCheckTest() {
    // Must come before the load, which would otherwise not look in the game's own data.
    engine::GetService<engine::ApplicationFacts>().authoredDataFolder =
        std::filesystem::absolute("data");
    storage_ =
        engine::GetService<engine::ResourceLibrary>().Load<MetaDataStorageIdle>("data_game_tuning");
  }

  // Makes the change for a moment, and expects a problem that begins with this text, without the
  // prefix MetaDataStorageIdle.
  void ExpectProblemAfter(const Change& change, const std::string& beginning) {
    const Problems problems = FindProblemsAfter(change);
    // For a beginning "Globals, row 1", this gives "MetaDataStorageIdleGlobals, row 1".
    const std::string expected = "MetaDataStorageIdle" + beginning;
    // One match is enough, because a single change can break several rules at once. Only the
    // beginning is compared, so many expected texts stop in the middle of a sentence.
    EXPECT_TRUE(std::ranges::any_of(
        problems, [&](const std::string& problem) { return problem.starts_with(expected); }))
        << "Expected: " << expected << "\nFound: " << testing::PrintToString(problems);
  }
  // Returns the number of the area's row, which changes when areas are added.
  std::size_t FindRow(AreaId area) const {
    const auto rows = storage_->GetDataStorage<MetaDataStorageIdleAreasController>();
    // The difference of the iterators counts from 0, so 1 is added: the fifth row gives 5. An area
    // without a row gives one more than the number of rows, which the bounds check in
    // FindProblemsAfter rejects.
    return std::ranges::find(rows, area, [](const auto& row) { return row->areaId; }) -
           rows.begin() + 1;
  }

  // The changes are written into these rows directly, so whatever is changed here must be
  // restored.
  engine::Ref<MetaDataStorageIdle> storage_;

 private:
  // Makes the change, checks the data, and undoes the change.
  Problems FindProblemsAfter(const Change& change) {
    // Only tables with this prefix can be changed. MetaDataStorageRewardedVideo, for example, is
    // out of reach.
    const std::string table = "MetaDataStorageIdle" + change.table;
    // Asks for the common base type to get the rows of all such tables, because the table is only
    // known by name here.
    std::vector<engine::Ref<MetaDataStorageNodeIdle>> rows =
        storage_->GetDataStorage<MetaDataStorageNodeIdle>();
    // Removes references from the local list only, and the storage keeps its rows. The remaining
    // rows stay in order, so that change.row still fits.
    std::erase_if(rows, [&](const auto& row) { return row->GetStorageIdentifier() != table; });
    // The bounds check of at() also catches an unknown table, which leaves no rows, and row 0,
    // which wraps around to a huge index. The address is that of the stored row and not of a copy.
    const engine::TypedAddress row = engine::GetTypedAddress(*rows.at(change.row - 1));
    const engine::Member* const member = row.type->FindMember(change.member);
    // Without this, a misspelled member would end in a null pointer below.
    if (member == nullptr) {
      throw engine::KeyNotFoundError(table + " has no member " + change.member + ".");
    }
    engine::JsonContext context;
    // Must be saved before the change, because it is the only record of the old value.
    const engine::Json shippedValue = member->Write(row.address, context);
    member->Read(row.address, change.value, context);
    // The list is copied, since the TuningCheck is gone after this statement.
    const Problems problems = TuningCheck(*storage_).GetProblems();
    // Several expectations in one test share the storage. Without this step, later ones would also
    // see the mistakes of earlier ones.
    member->Read(row.address, shippedValue, context);
    return problems;
  }
};

TEST_F(TuningCheckTest, ShippedTuningDataHasNoMistakes) {
  const TuningCheck check(*storage_);
  // The other tests build on this: if the shipped data has no problems, those found after a change
  // come from the change. Comparing with an empty list also prints the problems if there are some.
  EXPECT_EQ(check.GetProblems(), Problems());
  EXPECT_NO_THROW(check.ThrowIfInvalid());
}

TEST_F(TuningCheckTest, ReportsWrongGlobals) {
  // Uses 0 and not a negative number, because 0 is the first value that "above 0" excludes.
  ExpectProblemAfter({"Globals", 1, "cycleTime", 0},
                     "Globals, row 1 (Globals): cycleTime must be above 0.");
  ExpectProblemAfter({"Globals", 1, "offlineAdvertMultiplier", 0},
                     "Globals, row 1 (Globals): offlineAdvertMultiplier must not be below 1.");
  ExpectProblemAfter({"GameGlobals", 1, "averageMatchTime", 0},
                     "GameGlobals, row 1 (Globals): averageMatchTime must be above 0.");
  ExpectProblemAfter({"GameGlobals", 1, "baseTicketValue", 0},
                     "GameGlobals, row 1 (Globals): baseTicketValue must be above 0.");
  ExpectProblemAfter({"GameGlobals", 1, "baseRunSpeed", 0},
                     "GameGlobals, row 1 (Globals): What players do on the field must have");
  ExpectProblemAfter({"GameGlobals", 1, "epicPackCost", -1},
                     "GameGlobals, row 1 (Globals): The packs need prices.");
}

TEST_F(TuningCheckTest, ReportsMissingAndSuperfluousAreas) {
  // Row 1 already has this areaId.
  const Change duplicate{"AreasController", 2, "areaId", "Area_Stand_S"};
  // Row 2 belongs to Area_Stand_W. Giving it another area causes two problems: its own area loses
  // its row, and Area_Stand_S has two.
  ExpectProblemAfter(duplicate, "AreasController: The row of Area_Stand_W is missing.");
  // The name in parentheses is read after the change, so row 2 is already called Area_Stand_S.
  ExpectProblemAfter(duplicate,
                     "AreasController, row 2 (Area_Stand_S): An earlier row has the same");
  ExpectProblemAfter({"AreasController", 2, "areaId", "Area_Null"},
                     "AreasController, row 2 (Area_Null): Nothing in the game uses this row.");
  // Row 3 belongs to Area_Stand_E, and Area_Stand_S already has a row.
  ExpectProblemAfter({"AreasModifier", 3, "areaId", "Area_Stand_S"},
                     "AreasModifier: The row of Area_Stand_E is missing.");
}

TEST_F(TuningCheckTest, ReportsWrongAreas) {
  // Only the class changes. The areaId still says Area_Stand_W, which can't be a store.
  ExpectProblemAfter({"AreasController", 2, "areaClass", "Area_Store"},
                     "AreasController, row 2 (Area_Stand_W): The areaClass does not fit the area.");
  ExpectProblemAfter({"AreasController", 2, "cost", -1},
                     "AreasController, row 2 (Area_Stand_W): The cost must not be below 0.");
}

TEST_F(TuningCheckTest, ReportsTooFastTraining) {
  // The number is needed twice, to choose the row to change and to build the expected text.
  const std::size_t training = FindRow(AreaId::Area_Training_01);
  // A skill point takes 30 seconds at first, and the upgrades reduce this time by more than that.
  ExpectProblemAfter(
      {"AreasController", training, "baseRate", 30},
      "AreasController, row " + std::to_string(training) +
          " (Area_Training_01): Fully upgraded, it would make a skill point in less");
}

TEST_F(TuningCheckTest, ReportsAreasWithoutTheirUpgrades) {
  // No table of upgrades is called "odd", so the rows of store_counter can't be found.
  ExpectProblemAfter(
      {"AreasController", 5, "upgradeTable", "odd"},
      "AreasController, row 5 (Area_Store_W1): Its upgrade store_counter has no rows");
  ExpectProblemAfter({"AreasController", 5, "upgrades", engine::Json::array()},
                     "AreasController, row 5 (Area_Store_W1): It has no upgrades.");
}

TEST_F(TuningCheckTest, ReportsAreasWithoutTheirSeats) {
  // Both changes below lead to this text: the first asks for seats that the stand doesn't have,
  // and the second removes the stand itself.
  const std::string problem = "The requiredStand is missing, or does not have the requiredSeats.";
  const std::size_t store = FindRow(AreaId::Area_Store_W1);
  ExpectProblemAfter(
      {"AreasController", store, "requiredSeats", "odd"},
      "AreasController, row " + std::to_string(store) + " (Area_Store_W1): " + problem);
  const std::size_t vendor = FindRow(AreaId::Area_Vendor_SA1);
  ExpectProblemAfter(
      {"AreasController", vendor, "requiredStand", "Area_Null"},
      "AreasController, row " + std::to_string(vendor) + " (Area_Vendor_SA1): " + problem);
}

TEST_F(TuningCheckTest, ReportsWrongUpgrades) {
  const std::string south = "BaseballAreaSouthStand";
  // The parentheses are empty because this table's rows are named after their itemId.
  ExpectProblemAfter({south, 1, "itemId", ""}, south + ", row 1 (): It has no itemId.");
  ExpectProblemAfter({south, 1, "itemId", "odd"},
                     south + ", row 1 (odd): No area has this upgrade.");
  ExpectProblemAfter({south, 3, "cost", -1},
                     south + ", row 3 (stand_seats_a1): The cost must not be below 0.");
  // The rows store totals as well as single gains. Changing a gain alone makes them disagree.
  ExpectProblemAfter({south, 3, "miscGain", 99},
                     south + ", row 3 (stand_seats_a1): A total is not the sum of the gains");
}

TEST_F(TuningCheckTest, ReportsWrongOrderOfUpgradeLevels) {
  const std::string south = "BaseballAreaSouthStand";
  ExpectProblemAfter({south, 1, "isActiveLevel", false},
                     south + ", row 1 (stand_seats_a1): The first level must be active.");
  // These mistakes are reported for the row below the changed one.
  ExpectProblemAfter(
      {south, 3, "isActiveLevel", false},
      south + ", row 4 (stand_seats_a1): An active level follows one that is not active");
  // With row 5 renamed, the levels of stand_seats_a1 are split into rows 1 to 4 and those from row
  // 6 on. Row 6 is the first one after the gap.
  ExpectProblemAfter({south, 5, "itemId", "odd"},
                     south + ", row 6 (stand_seats_a1): Its other levels stand apart");
}

TEST_F(TuningCheckTest, ReportsWrongSkills) {
  // The first row of a rarity must have 1, so 2 breaks the count at its start.
  ExpectProblemAfter(
      {"SkillsCost", 1, "levelDiff", 2},
      "SkillsCost, row 1 (Common_0): The levelDiff of a rarity must count up from 1.");
  ExpectProblemAfter({"SkillsCost", 1, "skillPointCost", 0},
                     "SkillsCost, row 1 (Common_0): The skillPointCost must be above 0.");
  // Separates row 4 from the first two rows of its rarity.
  ExpectProblemAfter({"SkillsCost", 3, "rarity", "Epic"},
                     "SkillsCost, row 4 (Common_3): The other rows of its rarity stand apart.");
}

TEST_F(TuningCheckTest, ReportsWrongCards) {
  // Row 2 gets the ID of row 1, so the card that it described has no row any more. The expected
  // text stops early and doesn't say which card that was.
  ExpectProblemAfter({"Players", 2, "playerID", "Player_T2_PowerHitter_1"},
                     "Players: The row of Player_T");
  // The level must exist among the levels of the skill, and 500 is beyond them.
  ExpectProblemAfter({"Players", 1, "runningLevel", 500},
                     "Players, row 1 (Player_T2_PowerHitter_1): It starts with a level that its "
                     "skill does not have.");
  ExpectProblemAfter(
      {"Players", 1, "packSpawnWeight", -1},
      "Players, row 1 (Player_T2_PowerHitter_1): The packSpawnWeight must not be below 0");
  // The card in row 7 has no power-up.
  ExpectProblemAfter({"Players", 7, "powerUp", "Bunt1"},
                     "Players, row 7 (Player_T1_Fielder_1): It has a powerUp without a powerClass");
  ExpectProblemAfter({"Players", 1, "powerUses", 0},
                     "Players, row 1 (Player_T2_PowerHitter_1): Its power-up has no uses.");
}

TEST_F(TuningCheckTest, ReportsIncompleteFirstTeam) {
  // Exactly nine cards are owned from the start, and one of them is a pitcher. Without the pitcher,
  // both problems are found, but this test only looks for one of them.
  const std::size_t onlyPitcher = 9;
  // Without the card in row 1, eight of the nine are left.
  ExpectProblemAfter({"Players", 1, "unlockedAtStart", false},
                     "Players: Fewer than nine cards are owned from the start.");
  // Cards that aren't in the game can't be owned.
  ExpectProblemAfter({"Players", onlyPitcher, "inGame", false},
                     "Players: No Pitcher is owned from the start.");
}

// The changes are tied to the shipped numbers. If the data ever gets 13 epic cards, for example,
// asking for 13 is no longer a mistake.
TEST_F(TuningCheckTest, ReportsWrongRanks) {
  // The rank in row 2 requires more than 20 points.
  ExpectProblemAfter(
      {"ELORanking", 3, "pointsRequired", 20},
      "ELORanking, row 3 (Bronze1): The pointsRequired must rise from each rank to the next.");
  ExpectProblemAfter(
      {"ELORanking", 3, "pointsLost", 2},
      "ELORanking, row 3 (Bronze1): Won matches must add points, and pointsLost must");
  // More than there are epic cards.
  ExpectProblemAfter({"ELORanking", 3, "epicPlayers", 13},
                     "ELORanking, row 3 (Bronze1): There are not so many cards of the rarity Epic");
}

TEST_F(TuningCheckTest, ReportsWrongWorlds) {
  // The row is still called world_harbour although its id is empty, unlike the upgrades, whose
  // name disappears with the itemId.
  ExpectProblemAfter({"World", 2, "id", ""}, "World, row 2 (world_harbour): It has no id.");
  // Row 3 is the real world_capital, but it is the one reported, because the check blames the
  // later of two equal rows.
  ExpectProblemAfter({"World", 2, "id", "world_capital"},
                     "World, row 3 (world_capital): An earlier row has the same key.");
  ExpectProblemAfter({"World", 2, "unlockDependency", "Bar"},
                     "World, row 2 (world_harbour): The unlockDependency is no area.");
  ExpectProblemAfter(
      {"World", 2, "unlockCost", -5},
      "World, row 2 (world_harbour): Its price and the money that the player starts");
}

TEST_F(TuningCheckTest, ReportsWrongItemsAndPrizes) {
  ExpectProblemAfter({"HardCurrencyItem", 1, "levelList", engine::Json::array()},
                     "HardCurrencyItem, row 1 (Level 0): It has no levels.");
  const auto prize = storage_->GetDataStorage<MetaDataStorageIdleSpin>().front();
  // Read from the data, so that the expected texts still fit when the prize is tuned. A prize is
  // named after its type and value, which is why the name differs between the two changes below.
  const std::string value = std::to_string(prize->value);
  ExpectProblemAfter(
      {"Spin", 1, "type", "RecruitsCargo"},
      "Spin, row 1 (RecruitsCargo " + value + "): The wheel cannot pay out this type.");
  ExpectProblemAfter(
      {"Spin", 1, "probability", -1},
      "Spin, row 1 (Reward " + value + "): The value must be above 0, and the probability must");
}

using EmptyTuningTest = tests::ApplicationFixture;

TEST_F(EmptyTuningTest, ReportsMissingTables) {
  // The storage component refers to an asset that contains no tables, so the data loads but every
  // lookup of a row comes back empty.
  WriteData("resources/tuning.json", R"({ "object": { "name": "tuning", "components": [
      { "type": "MetaDataStorageIdle", "asset": "no_rows" } ] } })");
  WriteData("resources/no_rows.json", R"({ "type": "MetaDataStorageIdleAsset" })");
  const TuningCheck check(
      *engine::GetService<engine::ResourceLibrary>().Load<MetaDataStorageIdle>("tuning"));
  for (const std::string expected :
       {"MetaDataStorageIdleGlobals: There must be exactly one row.",
        "MetaDataStorageIdleAreasModifier: The row of Area_Stand_S is missing.",
        "MetaDataStorageIdleUpgradeSkills: The levels of Player_Skill_Running_01 are missing.",
        "MetaDataStorageIdleSkillsCost: The rows of Epic are missing.",
        "MetaDataStorageIdlePlayers: The rarity Rare has no Pitcher.",
        "MetaDataStorageIdlePlayers: There are fewer than nine Common cards, which complete the "
        "opponents' teams.",
        "MetaDataStorageIdleELORanking: The row of GrandMaster is missing.",
        "MetaDataStorageIdleWorld: There are no rows.",
        "MetaDataStorageRewardedVideo: The row of SkillPointBoost is missing."}) {
    // Unlike ExpectProblemAfter, this compares the whole text and expects it exactly once, so a
    // problem that is reported twice fails too.
    EXPECT_EQ(std::ranges::count(check.GetProblems(), expected), 1) << expected;
  }
  // The counterpart to the shipped data, for which the same call must not throw.
  EXPECT_THROW(check.ThrowIfInvalid(), engine::InvalidOperationError);
}

}  // namespace TuningCheckTests
}  // namespace Game
