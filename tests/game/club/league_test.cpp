#include "game/club/league.h"
#include "tests/game/economy/economy_fixture.h"

namespace Game {
namespace LeagueTests {

using LeagueTest = tests::EconomyFixture;

TEST_F(LeagueTest, NewTeamsHaveARatingOf100) {
  EXPECT_EQ(economy_->league->GetELORating(), 100);
}

TEST_F(LeagueTest, RatingIsNeverNegative) {
  economy_->league->SetELORating(-20);
  EXPECT_EQ(economy_->league->GetELORating(), 0);
}

TEST_F(LeagueTest, RatingDeterminesTheRank) {
  // Bronze3 begins at a rating of 0, and each further rank 100 points higher. GrandMaster is the
  // highest rank, so the progress stays at 1 there.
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
}

TEST_F(LeagueTest, NoTeamCanRiseAboveTheHighestRank) {
  EXPECT_EQ(economy_->league->GetNextPointsRequired(Rank::Bronze3), 100);
  EXPECT_EQ(economy_->league->GetNextRank(Rank::GrandMaster), Rank::GrandMaster);
  // GrandMaster begins at 1500. A thousand times as many points are out of reach.
  EXPECT_EQ(economy_->league->GetNextPointsRequired(Rank::GrandMaster), 1500 * 1000);
}

}  // namespace LeagueTests
}  // namespace Game
