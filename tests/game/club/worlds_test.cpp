#include "game/economy/worlds.h"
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
  // Returns the values that belong to the current world.
  std::string Describe() const {
    return std::to_string(economy_->wallet->GetCurrency()) + " " +
           std::to_string(economy_->wallet->GetDeferredHardCurrency()) + " " +
           std::to_string(economy_->skillPoints->GetSkillPoints()) + " " +
           std::to_string(economy_->league->GetELORating()) + " " +
           std::to_string(economy_->cards->GetUnlockedPlayersCount()) + " " +
           std::to_string(economy_->areas->GetAreaUnlocked("Area_Stand_W"));
  }
};

TEST_F(WorldsTest, EachWorldKeepsItsOwnValues) {
  economy_->wallet->SetCurrency(77);
  economy_->wallet->SetDeferredHardCurrency(4);
  economy_->skillPoints->SetSkillPoints(8);
  economy_->league->SetELORating(150);
  economy_->cards->UnlockPlayer(Player_T4_Pitcher_1);
  economy_->areas->DebugUnlockArea("Area_Stand_W");
  economy_->ticketPrice->SetOpponentPower(900);
  const std::string first = Describe();

  std::string heard;
  const engine::Subscription subscription =
      economy_->worlds->WorldHasChanged().Subscribe([&](int previous, int current) {
        heard = std::to_string(previous) + std::to_string(current) + ": " + Describe();
      });
  economy_->worlds->SelectWorld(1);
  EXPECT_EQ(heard, "01: 500.000000 0.000000 0 100 4 0");
  EXPECT_EQ(economy_->ticketPrice->GetOpponentPower(), 100);
  // A change must start from the new world's value, even if nothing has read that value yet.
  economy_->cards->UnlockPlayer(Player_T1_PowerHitter_1);
  economy_->league->SetELORating(170);
  economy_->worlds->SelectWorld(0);
  EXPECT_EQ(Describe(), first);
  economy_->worlds->SelectWorld(1);
  EXPECT_EQ(Describe(), "500.000000 0.000000 0 170 5 0");
}

TEST_F(WorldsTest, InvalidStoredWorldFallsBackToTheFirst) {
  for (const int stored : {5, -1, 3}) {
    GetSave().SetInt("IdleGameManager_World", stored);
    EXPECT_EQ(economy_->worlds->GetWorld(), 0);
  }
  EXPECT_FALSE(economy_->worlds->GetWorld(3));
  EXPECT_EQ(economy_->worlds->GetWorldCurrencyPrefix(1), "@");
}

TEST_F(WorldsTest, ZonesUnlockInOrder) {
  tuning_["MetaDataStorageIdleZone"] = {{{"cost", 0}}, {{"cost", 60}}, {{"cost", 5}}};
  Restart();
  EXPECT_THROW(economy_->zones->CanUnlockZone(0, true), engine::InvalidOperationError);
  EXPECT_FALSE(economy_->zones->CanUnlockZone(2, true));
  EXPECT_EQ(GetError([&] { economy_->zones->SelectZone(1); }), "Zone 1 is not unlocked");
  economy_->zones->UnlockZone(1);
  economy_->zones->SelectZone(1);
  EXPECT_EQ(economy_->zones->GetZone(), 1);
  EXPECT_EQ(economy_->wallet->GetCurrency(), 40);
  EXPECT_EQ(GetError([&] { economy_->zones->UnlockZone(1); }), "Zone 1 is already unlocked");
}

}  // namespace WorldsTests
}  // namespace Game
