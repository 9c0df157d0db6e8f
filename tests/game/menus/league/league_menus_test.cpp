#include <set>

#include "game/menus/league/match_end_menu.h"
#include "game/menus/league/match_making_menu.h"
#include "game/menus/league/ranking_menu.h"
#include "tests/game/menus/club_menu_fixture.h"

namespace Game {
namespace LeagueMenusTests {

using LeagueMenusTest = tests::ClubMenuFixture;

TEST_F(LeagueMenusTest, EachMatchIsBookedAndOneMenuTellsOfTheLast) {
  game_->SetELORating(game_->GetPointsRequired(Rank::Bronze1));
  const int gain = game_->GetEloRankData(Rank::Bronze1)->pointsGain;
  const int start = game_->GetELORating();
  Open<RankingMenu>("RankMenu");
  GetField().End(MatchOutcome::Won, 300);
  GetField().End(MatchOutcome::Drawn, 70);
  GetField().End(MatchOutcome::Won, 500);
  Pass(5);
  EXPECT_EQ(game_->GetELORating(), start + 2 * gain);
  GetMenus().CloseMenu();
  Pass(1);
  ASSERT_TRUE(IsOpen("MatchEnd"));
  EXPECT_EQ(GetText("Pay"), "You earned <sprite index=0>500");
  EXPECT_EQ(GetText("Change"), "+" + std::to_string(gain));
  Pass(6);
  EXPECT_EQ(GetText("Rating"), std::to_string(start + 2 * gain));

  // Nobody has closed it when the next one ends.
  GetField().End(MatchOutcome::Drawn, 80);
  Pass(4);
  EXPECT_EQ(GetText("Pay"), "You earned <sprite index=0>80");
  Click("Continue");
  Pass(5);
  EXPECT_FALSE(GetMenus().IsMenuOpen());
  EXPECT_EQ(game_->GetELORating(), start + 2 * gain);
}

TEST_F(LeagueMenusTest, AMatchCountsWhereItWasPlayed) {
  const int start = game_->GetELORating();
  GetField().End(MatchOutcome::Won, 300);
  game_->SelectWorld(1);
  Pass(5);
  EXPECT_FALSE(GetMenus().IsMenuOpen());
  EXPECT_EQ(game_->GetELORating(), start);
  game_->SelectWorld(0);
  EXPECT_GT(game_->GetELORating(), start);
}

TEST_F(LeagueMenusTest, ALossEndsAtZeroAndAWinMayPromote) {
  game_->SetELORating(1);
  GetField().End(MatchOutcome::Lost, 10);
  Pass(4);
  EXPECT_EQ(game_->GetELORating(), 0);
  EXPECT_EQ(GetText("Change"), "-1");
  Click("Continue");
  Pass(1);

  game_->SetELORating(game_->GetPointsRequired(Rank::Silver3) - 1);
  GetField().End(MatchOutcome::Won, 10);
  Pass(10);
  EXPECT_EQ(game_->GetUsersRank(), Rank::Silver3);
}

TEST_F(LeagueMenusTest, TheCarouselRestsOnThePlayersRank) {
  game_->SetELORating(game_->GetPointsRequired(Rank::Silver2));
  Open<RankingMenu>("RankMenu");
  Pass(4);
  const auto cells = Find("Ranks/Cells");
  ASSERT_EQ(cells->GetChildCount(), 16u);
  for (std::size_t index = 0; index < 16; ++index) {
    const float scale = cells->GetChild(index)->GetTransform()->GetLocalScale().x;
    EXPECT_NEAR(scale, index == static_cast<std::size_t>(Rank::Silver2) ? 1 : 0.8, 0.01) << index;
  }
  const std::string last = std::to_string(game_->GetPointsRequired(Rank::GrandMaster)) + "+";
  EXPECT_EQ(GetText(cells->GetChild(15), "Band/Text"), last);
}

TEST_F(LeagueMenusTest, AnOpponentIsFoundShownAndPlayed) {
  // The match has chosen one by itself, whom the menu doesn't know.
  game_->SetChoosenOpponent(true);
  auto& menu = Open<MatchMakingMenu>("MatchMaking");
  EXPECT_TRUE(IsShown("Prompt"));
  menu.StartGameButton();
  EXPECT_TRUE(GetField().opponents.empty());

  const int rating = game_->GetELORating();
  menu.MatchMake();
  EXPECT_TRUE(IsShown("Searching"));
  Pass(7);
  EXPECT_TRUE(IsShown("Opponent"));
  EXPECT_NEAR(menu.GetOppRating(), rating, 25);
  EXPECT_GE(menu.GetOppRating(), game_->GetPointsRequired(game_->GetUsersRank()));
  EXPECT_EQ(game_->GetOpponentPower(), menu.GetOppRating() + 200);
  const std::vector<PlayerIndex> team = menu.GetOppPlayers();
  EXPECT_EQ(std::set<PlayerIndex>(team.begin(), team.end()).size(), 9u);

  const int matches = game_->GetMatchCount();
  Click("Opponent/View");
  EXPECT_EQ(Find("Roster/Cards")->GetChildCount(), 9u);
  Click("Roster/Back");
  Click("Opponent/Start");
  Pass(1);
  EXPECT_EQ(GetField().opponents, team);
  EXPECT_FALSE(game_->IsChoosenOpponent());
  EXPECT_EQ(game_->GetMatchCount(), matches + 1);
  EXPECT_FALSE(GetMenus().IsMenuOpen());
}

}  // namespace LeagueMenusTests
}  // namespace Game
