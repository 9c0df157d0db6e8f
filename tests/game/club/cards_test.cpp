#include "game/club/cards.h"
#include "game/club/packs.h"
#include "game/club/team_slots.h"
#include "game/rules/player_index.h"
#include "tests/game/economy/economy_fixture.h"

namespace Game {
namespace CardsTests {

using CardsTest = tests::EconomyFixture;
using enum PlayerIndex;

TEST_F(CardsTest, NewCardsComeLastAndDoNotChangeTheTeam) {
  const std::vector<PlayerIndex> initialCards{Player_T2_PowerHitter_1, Player_T2_AllRounder_2,
                                              Player_T1_AllRounder_1, Player_T1_Pitcher_1};
  EXPECT_EQ(economy_->cards->GetUnlockedPlayers(), initialCards);
  // Until the player changes the team, it consists of the first cards that they own.
  constexpr int pitcherSlot = 3;
  EXPECT_EQ(economy_->teamSlots->GetPlayerInTeam(pitcherSlot), Player_T1_Pitcher_1);
  economy_->cards->UnlockPlayer(Player_T1_PowerHitter_1);
  EXPECT_EQ(host_.TakeLog(),
            std::vector<std::string>{"design/Unlocked Player/Common/Player_T1_PowerHitter_1"});
  // The new card comes last, although it stands before the pitcher in the tuning data.
  std::vector<PlayerIndex> cards = initialCards;
  cards.push_back(Player_T1_PowerHitter_1);
  EXPECT_EQ(economy_->cards->GetUnlockedPlayers(), cards);
  Restart();
  EXPECT_EQ(economy_->cards->GetUnlockedPlayers(), cards);
  EXPECT_EQ(economy_->teamSlots->GetPlayerInTeam(pitcherSlot), Player_T1_Pitcher_1);
}

TEST_F(CardsTest, EmptyTeamSlotsHaveADefaultCard) {
  // The player owns four cards, which are in the slots 0 to 3. So slot 8 has the default card.
  EXPECT_EQ(economy_->teamSlots->GetPlayerInTeam(8), Player_T1_AllRounder_1);
  economy_->teamSlots->SetPlayerInTeam(Player_T4_Pitcher_1, 8);
  EXPECT_TRUE(economy_->teamSlots->PlayerInCurrentTeam(Player_T4_Pitcher_1));
  // Slots with an unknown card in the saved game count as empty.
  GetSave().SetString("IdleGameManager_IdleGameManager_TeamPlayerAtIndex_index__8_0", "Nobody");
  EXPECT_FALSE(economy_->teamSlots->PlayerInCurrentTeam(Player_T4_Pitcher_1));
}

TEST_F(CardsTest, DuplicateCardsAddUpToFiveStars) {
  economy_->cards->UnlockPlayer(Player_T4_Pitcher_1);
  // The ranking of a legendary card is 4 without stars, and 5 with all stars.
  EXPECT_FLOAT_EQ(economy_->cards->GetPlayerStarRanking(Player_T4_Pitcher_1), 4);
  // The first five copies add a star each, and further copies change nothing.
  for (int copy = 0; copy < 7; ++copy) {
    economy_->cards->UnlockPlayer(Player_T4_Pitcher_1);
  }
  EXPECT_FLOAT_EQ(economy_->cards->GetPlayerStarRanking(Player_T4_Pitcher_1), 5);
  // The player has the four initial cards, and this one only once.
  EXPECT_EQ(economy_->cards->GetUnlockedPlayersCount(), 4 + 1);
}

TEST_F(CardsTest, OwnedCardsAndPacksLeaveOutCardsThatAreNotInTheGame) {
  engine::Json& powerHitter = tuning_["MetaDataStorageIdlePlayers"][1];
  powerHitter["inGame"] = false;
  Restart();
  economy_->cards->UnlockPlayer(Player_T1_PowerHitter_1);
  EXPECT_TRUE(economy_->cards->GetPlayerUnlocked(Player_T1_PowerHitter_1));
  // Only the four initial cards count.
  EXPECT_EQ(economy_->cards->GetUnlockedPlayersCount(), 4);
  EXPECT_EQ(economy_->cards->GetPlayersOfRarity(Rarity::Common),
            (std::vector<PlayerIndex>{Player_T1_AllRounder_1, Player_T1_Pitcher_1}));
}

TEST_F(CardsTest, PacksDrawCardsByWeight) {
  // The all-rounder has a weight of 1, the power hitter of 2 and the pitcher of 3. So the
  // all-rounder gets the numbers from 0 to 1, and the power hitter those up to 3. Numbers above the
  // sum of 6 give the last card.
  const std::pair<float, PlayerIndex> cases[] = {{0.0F, Player_T1_AllRounder_1},
                                                 {1.5F, Player_T1_PowerHitter_1},
                                                 {3.0F, Player_T1_PowerHitter_1},
                                                 {3.1F, Player_T1_Pitcher_1},
                                                 {6.1F, Player_T1_Pitcher_1}};
  for (const auto& [weight, player] : cases) {
    EXPECT_EQ(economy_->packs->GetPlayerAtWeight(Rarity::Common, weight), player) << weight;
  }
  EXPECT_FLOAT_EQ(economy_->packs->GetPlayerPercentageRate(Rarity::Common, Player_T1_Pitcher_1),
                  3.0F / (1 + 2 + 3));
}

TEST_F(CardsTest, PacksThrowIfTheirRarityHasNoCards) {
  // The tuning data of this test has no epic cards.
  EXPECT_THROW(economy_->packs->GetRandomPlayerRarity(Rarity::Epic), engine::KeyNotFoundError);
}

TEST_F(CardsTest, OpponentsGetCardsOfTheWantedArchetype) {
  // Draw often, because a draw that ignores the archetype could also pick the pitcher by chance.
  for (int draw = 0; draw < 20; ++draw) {
    EXPECT_EQ(economy_->packs->GetRandomNonPlayer(Rarity::Common, PlayerArchetype::Pitcher),
              Player_T1_Pitcher_1);
  }
  // There is no legendary catcher, so any legendary card will do.
  EXPECT_EQ(economy_->packs->GetRandomNonPlayer(Rarity::Legendary, PlayerArchetype::Catcher),
            Player_T4_Pitcher_1);
}

TEST_F(CardsTest, OnePackADayIsFree) {
  // Look at two days, because the second one must bring a new pack.
  for (int day = 0; day < 2; ++day) {
    EXPECT_TRUE(economy_->packs->CanPullFreePack());
    economy_->packs->PulledFreePack();
    EXPECT_FALSE(economy_->packs->CanPullFreePack());
    Restart();
    EXPECT_FALSE(economy_->packs->CanPullFreePack()) << "A restart must not bring a new pack.";
    constexpr int secondsPerDay = 24 * 60 * 60;
    clock_.Advance(engine::TimeSpan::FromSeconds(secondsPerDay));
  }
}

}  // namespace CardsTests
}  // namespace Game
