/*
 * Checks that progress is stored separately for each world, and that zones within the game are
 * bought in order. The main test fills one world with values, switches back and forth, and
 * compares complete snapshots taken by GetWorldValues. Others write a stored world number directly
 * into the save, or replace the zone tuning data and restart before they use the zones.
 */
#include "game/economy/worlds.h"

#include <map>

#include "game/club/cards.h"
#include "game/club/league.h"
#include "game/club/skill_points.h"
#include "game/economy/areas.h"
#include "game/economy/ticket_price.h"
#include "game/economy/wallet.h"
#include "game/economy/zones.h"
#include "game/rules/player_index.h"
#include "tests/game/economy/economy_fixture.h"

namespace Game {
namespace WorldsTests {

using enum PlayerIndex;

class WorldsTest : public tests::EconomyFixture {
 protected:
  using Values = std::map<std::string, double>;

  // Returns the values that belong to the current world.
  Values GetWorldValues() const {
    // One map holds all the values, so that a single comparison covers the whole state of a world.
    // The stand becomes 1 or 0 to fit in.
    return {{"coins", economy_->wallet->GetCurrency()},
            {"uncollected gems", economy_->wallet->GetDeferredHardCurrency()},
            {"skill points", economy_->skillPoints->GetSkillPoints()},
            {"rating", economy_->league->GetELORating()},
            {"cards", economy_->cards->GetUnlockedPlayersCount()},
            {"west stand", economy_->areas->GetAreaUnlocked("Area_Stand_W") ? 1 : 0}};
  }
};

TEST_F(WorldsTest, EachWorldKeepsItsOwnValues) {
  // Each value set here differs from that of a new world, so one that leaked into the second world
  // would show.
  economy_->wallet->SetCurrency(77);
  economy_->wallet->SetDeferredHardCurrency(4);
  economy_->skillPoints->SetSkillPoints(8);
  economy_->league->SetELORating(150);
  economy_->cards->UnlockPlayer(Player_T4_Pitcher_1);
  economy_->areas->DebugUnlockArea("Area_Stand_W");
  const Values firstWorld = GetWorldValues();

  // Starts as (0, 0), so the check for (0, 1) fails if the handler never runs.
  std::pair<int, int> change;
  Values valuesDuringChange;
  const engine::Subscription subscription =
      economy_->worlds->WorldHasChanged().Subscribe([&](int previous, int current) {
        change = {previous, current};
        // Reading the values inside the handler shows that the new world is already in effect when
        // subscribers are told.
        valuesDuringChange = GetWorldValues();
      });
  economy_->worlds->SelectWorld(1);
  EXPECT_EQ(change, std::pair(0, 1));
  // In the new world, the player starts afresh, with the initial coins, rating and four cards.
  Values secondWorld{{"coins", 500}, {"uncollected gems", 0}, {"skill points", 0}, {"rating", 100},
                     {"cards", 4},   {"west stand", 0}};
  EXPECT_EQ(valuesDuringChange, secondWorld);

  economy_->cards->UnlockPlayer(Player_T1_PowerHitter_1);
  economy_->league->SetELORating(170);
  economy_->worlds->SelectWorld(0);
  // The card and the rating of 170 gained in the second world must not reach the first.
  EXPECT_EQ(GetWorldValues(), firstWorld);
  economy_->worlds->SelectWorld(1);
  secondWorld["cards"] = 4 + 1;
  secondWorld["rating"] = 170;
  EXPECT_EQ(GetWorldValues(), secondWorld);
}

TEST_F(WorldsTest, TheFirstOpponentInANewWorldIsWeak) {
  // Far above the baseline, so a power carried over to the new world would be noticed.
  economy_->ticketPrice->SetOpponentPower(900);
  economy_->worlds->SelectWorld(1);
  // This is the baseline in the tuning data.
  EXPECT_EQ(economy_->ticketPrice->GetOpponentPower(), 100);
}

TEST_F(WorldsTest, WorldsCanHaveTheirOwnCurrencyPrefix) {
  EXPECT_EQ(economy_->worlds->GetWorldCurrencyPrefix(1), "@");
}

TEST_F(WorldsTest, InvalidStoredWorldFallsBackToTheFirst) {
  // The worlds have the numbers 0 to 2.
  for (const int stored : {5, -1, 3}) {
    GetSave().SetInt("IdleGameManager_World", stored);
    EXPECT_EQ(economy_->worlds->GetWorld(), 0);
  }
  EXPECT_FALSE(economy_->worlds->GetWorld(3)) << "World 3 must have no data.";
}

TEST_F(WorldsTest, ZonesAreBoughtInOrderBeforeTheyCanBeSelected) {
  constexpr int costOfSecondZone = 60;
  // This must come before Restart, so that the restarted economy works with these three zones.
  tuning_["MetaDataStorageIdleZone"] = {{{"cost", 0}}, {{"cost", costOfSecondZone}}, {{"cost", 5}}};
  Restart();
  constexpr bool ignoreCost = true;
  // The first zone is always unlocked.
  EXPECT_THROW(economy_->zones->CanUnlockZone(0, ignoreCost), engine::InvalidOperationError);
  // The last zone must wait for the second one.
  EXPECT_FALSE(economy_->zones->CanUnlockZone(2, ignoreCost));
  EXPECT_EQ(GetError([&] { economy_->zones->SelectZone(1); }), "Zone 1 is not unlocked");
  economy_->zones->UnlockZone(1);
  economy_->zones->SelectZone(1);
  EXPECT_EQ(economy_->zones->GetZone(), 1);
  // The purchase is paid for once, and selecting the zone costs nothing.
  EXPECT_EQ(economy_->wallet->GetCurrency(), initialCurrency - costOfSecondZone);
  EXPECT_EQ(GetError([&] { economy_->zones->UnlockZone(1); }), "Zone 1 is already unlocked");
}

}  // namespace WorldsTests
}  // namespace Game
