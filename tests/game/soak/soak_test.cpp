#include "game/soak/life_run.h"
#include "game/soak/stadium_owner.h"
#include "tests/game/stadium_fixture.h"

namespace Game::Soak {
namespace SoakTests {

TEST(LifeTest, NothingIsLostHoweverTheGameEnds) {
  const tests::TemporaryFolder folder;
  EXPECT_TRUE(RunLife({.days = 0.8,
                       .seed = 3,
                       .frames = 10,
                       .longestVisitMinutes = 0.7,
                       .runsWithOnePhone = 3,
                       .data = "data",
                       .user = folder.GetPath()}));
}

class StadiumOwnerTest : public tests::StadiumFixture {};

TEST_F(StadiumOwnerTest, EverythingCanBeBoughtAndEachPurchaseDoesSomething) {
  Boot();
  IdleGameManager& game = GetGame();
  // The last stadium, which nobody saves to leave.
  game.SelectWorld(game.GetWorldCount() - 1);
  int purchases = 0;
  StadiumOwner owner(&game, [&purchases](const std::string&, double) { ++purchases; });
  for (int before = -1; before != purchases;) {
    before = purchases;
    game.SetCurrency(1e15);
    owner.Spend();
  }
  EXPECT_EQ(owner.GetComplaint(), "");
  for (const engine::Ref<MetaDataStorageIdleAreasController>& area : game.GetAreaControllerList()) {
    EXPECT_TRUE(game.GetAreaUnlocked(area->areaId)) << engine::GetEnumerationName(area->areaId);
    for (const UpgradeLine& line : game.GetUpgradeLines(area->areaId)) {
      EXPECT_EQ(game.GetUpgradeLevel(area->areaId, line.id), line.GetMaximumLevel()) << line.id;
    }
  }
}

}  // namespace SoakTests
}  // namespace Game::Soak
