#include "game/club/league.h"

#include "tests/game/economy/economy_fixture.h"

namespace Game {
namespace LeagueTests {

using LeagueTest = tests::EconomyFixture;

TEST_F(LeagueTest, TheRatingGivesTheRank) {
  EXPECT_EQ(economy_->GetELORating(), 100);
  struct Case {
    int rating;
    Rank rank;
    float progress;
  };
  const Case cases[] = {{99, Rank::Bronze3, 0.99F},   {100, Rank::Bronze2, 0},
                        {150, Rank::Bronze2, 0.5F},   {1500, Rank::GrandMaster, 1},
                        {9999, Rank::GrandMaster, 1}, {-20, Rank::Bronze3, 0}};
  for (const Case& test : cases) {
    economy_->SetELORating(test.rating);
    EXPECT_EQ(economy_->GetUsersRank(), test.rank) << test.rating;
    EXPECT_FLOAT_EQ(economy_->GetRankProgress(), test.progress) << test.rating;
  }
  EXPECT_EQ(economy_->GetELORating(), 0);
  EXPECT_EQ(economy_->GetNextRank(Rank::GrandMaster), Rank::GrandMaster);
  EXPECT_EQ(economy_->GetNextPointsRequired(Rank::GrandMaster), 1'500'000);
  EXPECT_EQ(economy_->GetNextPointsRequired(Rank::Bronze3), 100);
}

}  // namespace LeagueTests
}  // namespace Game
