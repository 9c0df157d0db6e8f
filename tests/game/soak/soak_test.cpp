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
  // RunLife plays several short games, quits or kills each, and sometimes moves to a new phone. At
  // each start, it compares the player's possessions with those at the end of the last game.
  const bool isEverythingStillThere = RunLife({.days = 0.5,
                                               .seed = 3,
                                               .framesPerSecond = 10,
                                               .maxVisitMinutes = 0.3,
                                               .maxVisits = 2,
                                               .runsPerPhone = 2,
                                               .data = "data",
                                               .user = folder.GetPath()});
  EXPECT_TRUE(isEverythingStillThere) << "The output above says what was lost.";
}

class StadiumOwnerTest : public tests::StadiumFixture {
 protected:
  static bool IsAllBuilt(const IdleGame& game) {
    return std::ranges::all_of(game.tuning->GetAreaControllerList(), [&game](const auto& area) {
      const std::size_t upgrades = game.tuning->GetUpgradeDefinitions(area->areaId).size();
      return game.areas->GetAreaUnlocked(area->areaId) &&
             game.areaValues->GetNumberOfUpgradesBuilt(area->areaId) == static_cast<int>(upgrades);
    });
  }
};

TEST_F(StadiumOwnerTest, BuildsEverythingWithPurchasesThatAllHaveAnEffect) {
  Boot();
  IdleGame& game = GetGame();
  // In the last stadium, the owner does not save money for the next one.
  game.worlds->SelectWorld(game.tuning->GetWorldCount() - 1);
  constexpr double enoughForEverything = 1e15;
  game.wallet->SetCurrency(enoughForEverything);
  const StadiumOwner::OnBought ignorePurchase = [](const StadiumOwner::Purchase&) {};
  StadiumOwner owner(&game, ignorePurchase);
  // Each call only buys a limited number of things.
  constexpr int maxCalls = 60;
  for (int call = 0; call < maxCalls && !IsAllBuilt(game); ++call) {
    owner.Spend();
  }
  EXPECT_TRUE(IsAllBuilt(game));
  EXPECT_EQ(owner.GetProblem(), "") << "A purchase was free or had no effect.";
}

}  // namespace SoakTests
}  // namespace Game::Soak
