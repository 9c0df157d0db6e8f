#include "game/economy/tuning_tables.h"

#include "tests/game/economy/economy_fixture.h"

namespace Game {
namespace TuningTablesTests {

using TuningTablesTest = tests::EconomyFixture;

TEST_F(TuningTablesTest, InactiveRowsEndALine) {
  engine::Json& rows = tuning_["MetaDataStorageIdleBaseballAreaSouthStand"];
  rows[8]["isActiveLevel"] = false;
  rows[9]["isActiveLevel"] = false;
  Restart();
  EXPECT_EQ(economy_->GetMaximumUpgradeLevel(AreaId::Area_Stand_S, "stand_seats_a1"), 7);
  EXPECT_EQ(economy_->GetUpgradeDefaultLevel(AreaId::Area_Stand_S, "stand_seats_a1"), 1);
  EXPECT_EQ(economy_->GetAreaUpgrades(AreaId::Area_Stand_W),
            (std::vector<std::string>{"stand_seats_a1", "stand_seats_a2", "stand_seats_b1",
                                      "stand_seats_b2"}));
  EXPECT_TRUE(economy_->GetAreaUpgrades(AreaId::Area_Vendor_WB2).empty());
}

// What is wrong in the tuning data stops the start, and the message leads to the row.
TEST_F(TuningTablesTest, NamesTheRowThatIsWrong) {
  struct Case {
    std::function<void(engine::Json&)> spoil;
    std::vector<std::string> named;
  };
  const std::string west = "MetaDataStorageIdleBaseballAreaWestStand";
  const Case cases[] = {
      {[&](engine::Json& tuning) { tuning.erase("MetaDataStorageIdleWorld"); },
       {"MetaDataStorageIdleWorld"}},
      {[&](engine::Json& tuning) { tuning[west].push_back(tuning[west][0]); },
       {west, "stand_seats_a1"}},
      {[&](engine::Json& tuning) { tuning[west][1]["isActiveLevel"] = false; },
       {west, "stand_seats_a1"}},
      {[&](engine::Json& tuning) { tuning[west][6]["cost"] = -1; }, {west, "stand_seats_a2"}},
      {[&](engine::Json& tuning) {
         tuning[west].erase(tuning[west].begin() + 15, tuning[west].end());
       },
       {"Area_Stand_W", "stand_seats_b2"}},
      {[&](engine::Json& tuning) {
         tuning["MetaDataStorageIdleAreasController"][1]["areaId"] = "Area_Stand_S";
       },
       {"MetaDataStorageIdleAreasController", "Area_Stand_S"}},
      {[&](engine::Json& tuning) { tuning["MetaDataStorageIdleELORanking"].erase(4); },
       {"MetaDataStorageIdleELORanking", "Silver2"}},
      {[&](engine::Json& tuning) { tuning["MetaDataStorageIdleSkillsCost"].erase(1); },
       {"MetaDataStorageIdleSkillsCost", "Common"}}};
  const engine::Json sound = tuning_;
  for (const Case& test : cases) {
    tuning_ = sound;
    test.spoil(tuning_);
    const std::string error = GetError([&] { Restart(); });
    for (const std::string& name : test.named) {
      EXPECT_NE(error.find(name), std::string::npos) << name << " in: " << error;
    }
  }
}

}  // namespace TuningTablesTests
}  // namespace Game
