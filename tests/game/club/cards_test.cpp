#include "game/club/cards.h"
#include "game/club/packs.h"
#include "game/club/team_slots.h"
#include "game/rules/player_index.h"
#include "tests/game/economy/economy_fixture.h"

namespace Game {
namespace CardsTests {

using CardsTest = tests::EconomyFixture;
using enum PlayerIndex;

TEST_F(CardsTest, UnlockingACardDoesNotChangeTheTeam) {
  const std::vector<PlayerIndex> start{Player_T2_PowerHitter_1, Player_T2_AllRounder_2,
                                       Player_T1_AllRounder_1, Player_T1_Pitcher_1};
  EXPECT_EQ(economy_->cards->GetUnlockedPlayers(), start);
  EXPECT_EQ(economy_->teamSlots->GetPlayerInTeam(3), start.back());
  economy_->cards->UnlockPlayer(Player_T1_PowerHitter_1);
  EXPECT_EQ(host_.TakeLog(),
            std::vector<std::string>{"design/Unlocked Player/Common/Player_T1_PowerHitter_1"});
  std::vector<PlayerIndex> owned = start;
  owned.push_back(Player_T1_PowerHitter_1);
  EXPECT_EQ(economy_->cards->GetUnlockedPlayers(), owned);
  Restart();
  EXPECT_EQ(economy_->cards->GetUnlockedPlayers(), owned);

  EXPECT_EQ(economy_->teamSlots->GetPlayerInTeam(3), Player_T1_Pitcher_1);
  // Empty places have a default card, and unknown names in the save are ignored.
  EXPECT_EQ(economy_->teamSlots->GetPlayerInTeam(8), Player_T1_AllRounder_1);
  economy_->teamSlots->SetPlayerInTeam(Player_T4_Pitcher_1, 8);
  EXPECT_TRUE(economy_->teamSlots->PlayerInCurrentTeam(Player_T4_Pitcher_1));
  GetSave().SetString("IdleGameManager_IdleGameManager_TeamPlayerAtIndex_index__8_0", "Nobody");
  EXPECT_FALSE(economy_->teamSlots->PlayerInCurrentTeam(Player_T4_Pitcher_1));
}

TEST_F(CardsTest, DuplicateCardsAddStars) {
  economy_->cards->UnlockPlayer(Player_T4_Pitcher_1);
  EXPECT_FLOAT_EQ(economy_->cards->GetPlayerStarRanking(Player_T4_Pitcher_1), 4);
  for (int copy = 0; copy < 7; ++copy) {
    economy_->cards->UnlockPlayer(Player_T4_Pitcher_1);
  }
  EXPECT_FLOAT_EQ(economy_->cards->GetPlayerStarRanking(Player_T4_Pitcher_1), 5);
  EXPECT_EQ(economy_->cards->GetUnlockedPlayersCount(), 5);
}

TEST_F(CardsTest, IgnoresCardsThatAreNotInTheGame) {
  tuning_["MetaDataStorageIdlePlayers"][1]["inGame"] = false;
  Restart();
  economy_->cards->UnlockPlayer(Player_T1_PowerHitter_1);
  EXPECT_TRUE(economy_->cards->GetPlayerUnlocked(Player_T1_PowerHitter_1));
  EXPECT_EQ(economy_->cards->GetUnlockedPlayersCount(), 4);
  EXPECT_EQ(economy_->cards->GetPlayersOfRarity(Rarity::Common).size(), 2U);
}

TEST_F(CardsTest, PacksDrawCardsByWeight) {
  const std::pair<float, PlayerIndex> cases[] = {{0.0F, Player_T1_AllRounder_1},
                                                 {1.5F, Player_T1_PowerHitter_1},
                                                 {3.0F, Player_T1_PowerHitter_1},
                                                 {3.1F, Player_T1_Pitcher_1},
                                                 {6.1F, Player_T1_Pitcher_1}};
  for (const auto& [weight, player] : cases) {
    EXPECT_EQ(economy_->packs->GetPlayerAtWeight(Rarity::Common, weight), player) << weight;
  }
  EXPECT_FLOAT_EQ(economy_->packs->GetPlayerPercentageRate(Rarity::Common, Player_T1_Pitcher_1),
                  0.5);
  for (int draw = 0; draw < 20; ++draw) {
    EXPECT_EQ(economy_->packs->GetRandomNonPlayer(Rarity::Common, PlayerArchetype::Pitcher),
              Player_T1_Pitcher_1);
  }
  EXPECT_EQ(economy_->packs->GetRandomNonPlayer(Rarity::Legendary, PlayerArchetype::Catcher),
            Player_T4_Pitcher_1);
  EXPECT_THROW(economy_->packs->GetRandomPlayerRarity(Rarity::Epic), engine::KeyNotFoundError);
}

TEST_F(CardsTest, PacksContainOnlyCardsThatCanStillImprove) {
  const auto getRate = [this](PlayerIndex card) {
    return economy_->packs->GetPlayerPercentageRate(Rarity::Common, card);
  };
  economy_->cards->SetPlayerStarRank(Player_T1_AllRounder_1, Cards::maxRankPerStar);
  economy_->cards->SetPlayerStarRank(Player_T1_Pitcher_1, Cards::maxRankPerStar);
  EXPECT_EQ(getRate(Player_T1_Pitcher_1), 0);
  EXPECT_EQ(getRate(Player_T1_PowerHitter_1), 1);
  for (const float weight : {0.0F, 2.0F}) {
    EXPECT_EQ(economy_->packs->GetPlayerAtWeight(Rarity::Common, weight), Player_T1_PowerHitter_1);
  }
  EXPECT_TRUE(economy_->packs->HasCardsLeft(Rarity::Common));
  economy_->cards->SetPlayerStarRank(Player_T1_PowerHitter_1, Cards::maxRankPerStar);
  EXPECT_FALSE(economy_->packs->HasCardsLeft(Rarity::Common));
}

TEST_F(CardsTest, OnePackADayIsFree) {
  for (int day = 0; day < 2; ++day) {
    EXPECT_TRUE(economy_->packs->CanPullFreePack());
    economy_->packs->PulledFreePack();
    EXPECT_FALSE(economy_->packs->CanPullFreePack());
    Restart();
    EXPECT_FALSE(economy_->packs->CanPullFreePack());
    clock_.Advance(engine::TimeSpan::FromSeconds(86400));
  }
}

}  // namespace CardsTests
}  // namespace Game
