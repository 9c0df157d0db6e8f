#include "game/economy/worlds.h"

#include "tests/game/economy/economy_fixture.h"

namespace Game {
namespace WorldsTests {

using enum PlayerIndex;

class WorldsTest : public tests::EconomyFixture {
 protected:
  // What belongs to the current world.
  std::string Describe() const {
    return std::to_string(economy_->GetCurrency()) + " " +
           std::to_string(economy_->GetDeferredHardCurrency()) + " " +
           std::to_string(economy_->GetSkillPoints()) + " " +
           std::to_string(economy_->GetELORating()) + " " +
           std::to_string(economy_->GetUnlockedPlayersCount()) + " " +
           std::to_string(economy_->GetAreaUnlocked("Area_Stand_W"));
  }
};

TEST_F(WorldsTest, EachWorldKeepsWhatIsItsOwn) {
  economy_->SetCurrency(77);
  economy_->SetDeferredHardCurrency(4);
  economy_->SetSkillPoints(8);
  economy_->SetELORating(150);
  economy_->UnlockPlayer(Player_T4_Pitcher_1);
  economy_->DebugUnlockArea("Area_Stand_W");
  economy_->SetOpponentPower(900);
  const std::string first = Describe();

  std::string heard;
  const engine::Subscription subscription =
      economy_->WorldHasChanged().Subscribe([&](int previous, int current) {
        heard = std::to_string(previous) + std::to_string(current) + ": " + Describe();
      });
  economy_->SelectWorld(1);
  EXPECT_EQ(heard, "01: 500.000000 0.000000 0 100 4 0");
  EXPECT_EQ(economy_->GetOpponentPower(), 100);
  // Writing without a read must not carry the old world's values over.
  economy_->UnlockPlayer(Player_T1_PowerHitter_1);
  economy_->SetELORating(170);
  economy_->SelectWorld(0);
  EXPECT_EQ(Describe(), first);
  economy_->SelectWorld(1);
  EXPECT_EQ(Describe(), "500.000000 0.000000 0 170 5 0");
}

TEST_F(WorldsTest, AStoredWorldThatDoesNotExistIsTheFirst) {
  for (const int stored : {5, -1, 3}) {
    GetSave().SetInt("IdleGameManager_World", stored);
    EXPECT_EQ(economy_->GetWorld(), 0);
  }
  EXPECT_FALSE(economy_->GetWorld(3));
  EXPECT_EQ(economy_->GetWorldCurrencyPrefix(1), "@");
}

TEST_F(WorldsTest, ZonesOpenOneAfterTheOther) {
  tuning_["MetaDataStorageIdleZone"] = {{{"cost", 0}}, {{"cost", 60}}, {{"cost", 5}}};
  Restart();
  EXPECT_THROW(economy_->CanUnlockZone(0, true), engine::InvalidOperationError);
  EXPECT_FALSE(economy_->CanUnlockZone(2, true));
  EXPECT_EQ(GetError([&] { economy_->SelectZone(1); }), "Zone 1 is not unlocked");
  economy_->UnlockZone(1);
  economy_->SelectZone(1);
  EXPECT_EQ(economy_->GetZone(), 1);
  EXPECT_EQ(economy_->GetCurrency(), 40);
  EXPECT_EQ(GetError([&] { economy_->UnlockZone(1); }), "Zone 1 is already unlocked");
}

}  // namespace WorldsTests
}  // namespace Game
