#include "game/economy/tuning_tables.h"
#include "game/economy/area_upgrades.h"
#include "game/economy/area_values.h"
#include "game/rules/areas.h"
#include "tests/game/economy/economy_fixture.h"

namespace Game {
namespace TuningTablesTests {

using TuningTablesTest = tests::EconomyFixture;

TEST_F(TuningTablesTest, InactiveRowsLimitTheUpgradeLevel) {
  // There is a row for each of the levels 0 to 9.
  engine::Json& rows = tuning_["MetaDataStorageIdleBaseballAreaSouthStand"];
  rows[8]["isActiveLevel"] = false;
  rows[9]["isActiveLevel"] = false;
  Restart();
  EXPECT_EQ(economy_->areaUpgrades->GetMaximumUpgradeLevel(AreaId::Area_Stand_S, "stand_seats_a1"),
            7);
}

TEST_F(TuningTablesTest, UpgradesStartAtTheLevelThatIsMarkedAsTheDefault) {
  // The second row is marked, and the first row is level 0.
  EXPECT_EQ(economy_->areaUpgrades->GetUpgradeDefaultLevel(AreaId::Area_Stand_S, "stand_seats_a1"),
            1);
}

TEST_F(TuningTablesTest, AreasHaveTheUpgradesOfTheirTable) {
  EXPECT_EQ(economy_->areaValues->GetAreaUpgrades(AreaId::Area_Stand_W),
            (std::vector<std::string>{"stand_seats_a1", "stand_seats_a2", "stand_seats_b1",
                                      "stand_seats_b2"}));
  // Vendors have no table.
  EXPECT_TRUE(economy_->areaValues->GetAreaUpgrades(AreaId::Area_Vendor_WB2).empty());
}

TEST_F(TuningTablesTest, UnknownUpgradesThrow) {
  EXPECT_THROW(economy_->areaUpgrades->GetUpgradeLevel(AreaId::Area_Stand_W, "stairs"),
               engine::KeyNotFoundError);
}

TEST_F(TuningTablesTest, TheGameDoesNotStartWithMissingRows) {
  // The fixture's tuning data lacks most areas.
  const std::string error = GetError([&] { economy_->SetupData(); });
  EXPECT_NE(error.find("The row of Area_Stand_E is missing."), std::string::npos) << error;
  host_.storage = nullptr;
  EXPECT_EQ(GetError([&] { economy_->SetupData(); }), "The game has no tuning data.");
}

}  // namespace TuningTablesTests
}  // namespace Game
