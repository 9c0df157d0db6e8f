#include <algorithm>

#include "game/economy/area_values.h"
#include "game/economy/areas.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"
#include "game/economy/worlds.h"
#include "game/soak/life_run.h"
#include "game/soak/stadium_owner.h"
#include "tests/game/stadium_fixture.h"

namespace Game::Soak {
namespace SoakTests {

TEST(LifeTest, NothingIsLostHoweverTheGameEnds) {
  const tests::TemporaryFolder folder;
  EXPECT_TRUE(RunLife({.days = 0.5,
                       .seed = 3,
                       .framesPerSecond = 10,
                       .maxVisitMinutes = 0.3,
                       .maxVisits = 2,
                       .runsPerPhone = 2,
                       .data = "data",
                       .user = folder.GetPath()}));
}

class StadiumOwnerTest : public tests::StadiumFixture {};

TEST_F(StadiumOwnerTest, EverythingCanBeBuiltAndEachPurchaseDoesSomething) {
  Boot();
  IdleGame& game = GetGame();
  // In the last stadium, the owner does not save money for the next one.
  game.worlds->SelectWorld(game.tuning->GetWorldCount() - 1);
  game.wallet->SetCurrency(1e15);
  StadiumOwner owner(&game, [](const std::string&, double) {});
  const auto isAllBuilt = [&game] {
    return std::ranges::all_of(game.tuning->GetAreaControllerList(), [&game](const auto& area) {
      return game.areas->GetAreaUnlocked(area->areaId) &&
             game.areaValues->GetNumberOfUpgradesBuilt(area->areaId) ==
                 static_cast<int>(game.tuning->GetUpgradeDefinitions(area->areaId).size());
    });
  };
  for (int looks = 0; looks < 20 && !isAllBuilt(); ++looks) {
    owner.Spend();
  }
  EXPECT_TRUE(isAllBuilt());
  EXPECT_EQ(owner.GetProblem(), "");
}

}  // namespace SoakTests
}  // namespace Game::Soak
