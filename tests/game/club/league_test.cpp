#include "game/club/league.h"
#include "tests/game/economy/economy_fixture.h"

namespace Game {
namespace LeagueTests {

using LeagueTest = tests::EconomyFixture;

TEST_F(LeagueTest, RatingDeterminesTheRank) {
  EXPECT_EQ(economy_->league->GetELORating(), 100);
  struct Case {
    int rating;
    Rank rank;
    float progress;
  };
  const Case cases[] = {{99, Rank::Bronze3, 0.99F},   {100, Rank::Bronze2, 0},
                        {150, Rank::Bronze2, 0.5F},   {1500, Rank::GrandMaster, 1},
                        {9999, Rank::GrandMaster, 1}, {-20, Rank::Bronze3, 0}};
  for (const Case& test : cases) {
    economy_->league->SetELORating(test.rating);
    EXPECT_EQ(economy_->league->GetUsersRank(), test.rank) << test.rating;
    EXPECT_FLOAT_EQ(economy_->league->GetRankProgress(), test.progress) << test.rating;
  }
  EXPECT_EQ(economy_->league->GetELORating(), 0);
  EXPECT_EQ(economy_->league->GetNextRank(Rank::GrandMaster), Rank::GrandMaster);
  EXPECT_EQ(economy_->league->GetNextPointsRequired(Rank::GrandMaster), 1'500'000);
  EXPECT_EQ(economy_->league->GetNextPointsRequired(Rank::Bronze3), 100);
}

}  // namespace LeagueTests
}  // namespace Game
