#include "game/club/league.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/worlds.h"
#include "game/idle/customisation_profile.h"
#include "game/idle/opponents.h"
#include "game/idle/pending_rewards.h"
#include "game/idle/played_matches.h"
#include "game/match/random_opponent.h"
#include "game/menus/league/match_end_menu.h"
#include "game/menus/league/match_making_menu.h"
#include "game/menus/league/ranking_menu.h"
#include "template/adverts/stand_in_screen.h"
#include "tests/game/menus/club_menu_fixture.h"

namespace Game {
namespace LeagueMenusTests {

using LeagueMenusTest = tests::ClubMenuFixture;

// The game simulates this many matches for each absence of the player.
constexpr int offlineMatchCount = 3;

TEST_F(LeagueMenusTest, CountsAllMatchesButShowsTheLastResult) {
  game_->league->SetELORating(game_->league->GetPointsRequired(Rank::Bronze1));
  const int gain = game_->tuning->GetEloRankData(Rank::Bronze1)->pointsGain;
  const int start = game_->league->GetELORating();

  // Three matches end while another menu is open. Both wins count for the rating.
  Open<RankingMenu>("RankMenu");
  GetField().End(MatchOutcome::Won, 300);
  GetField().End(MatchOutcome::Drawn, 70);
  GetField().End(MatchOutcome::Won, 500);
  RunSeconds(5);
  EXPECT_EQ(game_->league->GetELORating(), start + 2 * gain);

  // When the player closes that menu, they see the result of the last match.
  GetMenus().CloseMenu();
  RunSeconds(1);
  ASSERT_TRUE(IsOpen("MatchEnd"));
  EXPECT_EQ(GetText(GetMenus().GetCurrentMenu()->GetSceneObject(), "Window/Header/Title"),
            "You won!");
  EXPECT_EQ(GetText("Pay"), "You earned <sprite index=0>500");
  EXPECT_EQ(GetText("Change"), "+" + std::to_string(gain));
  RunSeconds(6);
  EXPECT_EQ(GetText("Rating"), std::to_string(start + 2 * gain));

  // The menu doesn't open again for the earlier results.
  Click("Continue");
  RunSeconds(5);
  EXPECT_FALSE(GetMenus().IsMenuOpen());
  EXPECT_EQ(game_->league->GetELORating(), start + 2 * gain);
}

TEST_F(LeagueMenusTest, OpenResultChangesWhenTheNextMatchEnds) {
  GetField().End(MatchOutcome::Won, 500);
  RunSeconds(4);
  EXPECT_EQ(GetText("Pay"), "You earned <sprite index=0>500");
  GetField().End(MatchOutcome::Drawn, 80);
  RunSeconds(4);
  EXPECT_EQ(GetText("Pay"), "You earned <sprite index=0>80");

  Click("Continue");
  RunSeconds(5);
  EXPECT_FALSE(GetMenus().IsMenuOpen()) << "The player has already seen the last result.";
}

TEST_F(LeagueMenusTest, MatchesCountOnlyInTheirOwnWorld) {
  // Each world has its own rating, and all of them start with the same one.
  const int start = game_->league->GetELORating();
  GetField().End(MatchOutcome::Won, 300);

  // The win changes nothing in the other world, which doesn't show the result either.
  game_->worlds->SelectWorld(1);
  RunSeconds(5);
  EXPECT_FALSE(GetMenus().IsMenuOpen());
  EXPECT_EQ(game_->league->GetELORating(), start);

  game_->worlds->SelectWorld(0);
  EXPECT_GT(game_->league->GetELORating(), start);
}

TEST_F(LeagueMenusTest, RatingStopsAtZero) {
  // A defeat costs more than the player's single point.
  game_->league->SetELORating(1);
  GetField().End(MatchOutcome::Lost, 10);
  RunSeconds(4);
  EXPECT_EQ(game_->league->GetELORating(), 0);
  EXPECT_EQ(GetText("Change"), "-1");
}

TEST_F(LeagueMenusTest, WinAtTheLimitPromotesThePlayer) {
  // The player is a single point below the next rank.
  game_->league->SetELORating(game_->league->GetPointsRequired(Rank::Silver3) - 1);
  GetField().End(MatchOutcome::Won, 10);
  RunSeconds(10);
  EXPECT_EQ(game_->league->GetUsersRank(), Rank::Silver3);
}

TEST_F(LeagueMenusTest, ATeamRatedZeroWinsNoOfflineMatches) {
  game_->league->SetELORating(0);
  // The game simulates the matches as soon as the player leaves it.
  game_->OnPause(true);
  for (int match = 0; match < offlineMatchCount; ++match) {
    EXPECT_FALSE(game_->playedMatches->GetOfflineWin(match)) << match;
  }
}

TEST_F(LeagueMenusTest, WinsMoreOfflineMatchesAgainstWeakerOpponents) {
  constexpr int rating = 30;
  game_->league->SetELORating(rating);
  struct Record {
    double matches = 0;
    double wins = 0;
  };
  Record againstWeaker;
  Record againstStronger;
  // Enough matches to make chance irrelevant.
  for (int absence = 0; absence < 400; ++absence) {
    game_->playedMatches->SimulateOfflineMatches();
    for (int match = 0; match < offlineMatchCount; ++match) {
      const bool isStronger = game_->playedMatches->GetOfflinePower(match) > rating;
      Record& record = isStronger ? againstStronger : againstWeaker;
      ++record.matches;
      if (game_->playedMatches->GetOfflineWin(match)) {
        ++record.wins;
      }
    }
  }
  EXPECT_GT(againstWeaker.wins / againstWeaker.matches,
            againstStronger.wins / againstStronger.matches);
}

TEST_F(LeagueMenusTest, RankCarouselStopsAtThePlayersRank) {
  game_->league->SetELORating(game_->league->GetPointsRequired(Rank::Silver2));
  Open<RankingMenu>("RankMenu");
  RunSeconds(4);
  const auto cells = Find("Ranks/Cells");
  const std::vector<Rank>& ranks = engine::GetEnumerationValues<Rank>();
  ASSERT_EQ(cells->GetChildCount(), ranks.size());
  // The carousel enlarges the cell in its middle.
  for (const Rank rank : ranks) {
    const auto cell = cells->GetChild(static_cast<std::size_t>(rank));
    const double expectedScale = rank == Rank::Silver2 ? 1 : 0.8;
    EXPECT_NEAR(cell->GetTransform()->GetLocalScale().x, expectedScale, 0.01)
        << engine::GetEnumerationName(rank);
  }
}

TEST_F(LeagueMenusTest, HighestRankHasNoUpperLimit) {
  Open<RankingMenu>("RankMenu");
  const auto cells = Find("Ranks/Cells");
  const std::string lastRange =
      std::to_string(game_->league->GetPointsRequired(Rank::GrandMaster)) + "+";
  EXPECT_EQ(GetText(cells->GetChild(cells->GetChildCount() - 1), "Band/Text"), lastRange);
}

TEST_F(LeagueMenusTest, FindsAnOpponentAndStartsTheMatch) {
  const int formerPower = game_->opponents->GetOpponent().power;
  game_->customisation->SetCustomName("Larks");

  // The menu searches when the player asks for it, for at most six seconds.
  Open<MatchMakingMenu>("MatchMaking");
  EXPECT_TRUE(IsShown("Prompt"));
  Click("Prompt/Find");
  EXPECT_TRUE(IsShown("Searching"));
  RunSeconds(7);
  EXPECT_TRUE(IsShown("Opponent"));
  EXPECT_EQ(GetText("Opponent/Own/Name"), "Larks");

  // Finding an opponent changes nothing yet, and the opponent is still there when the menu opens
  // again.
  EXPECT_EQ(game_->opponents->GetOpponent().power, formerPower);
  const std::string rating = GetText("Opponent/Other/Rating");
  GetMenus().CloseMenu();
  RunSeconds(1);
  Open<MatchMakingMenu>("MatchMaking");
  EXPECT_TRUE(IsShown("Opponent"));
  EXPECT_EQ(GetText("Opponent/Other/Rating"), rating);

  Click("Opponent/View");
  EXPECT_EQ(Find("Roster/Cards")->GetChildCount(), 9u);
  Click("Roster/Back");

  // A video brings an extra skill point.
  Click("Opponent/Video");
  engine::GetService<engine::Scenes>().FindComponent<Template::StandInScreen>()->Close();
  RunSeconds(0.1);
  EXPECT_TRUE(game_->pendingRewards->GetGiveExtraSkillPoint());

  // The match against the found opponent starts. It only counts when it ends.
  const int matches = game_->playedMatches->GetMatchCount();
  Click("Opponent/Start");
  RunSeconds(1);
  EXPECT_EQ(std::to_string(game_->opponents->GetOpponent().rating), rating);
  EXPECT_EQ(GetField().newGames, 1);
  EXPECT_FALSE(game_->opponents->IsChoosenOpponent());
  EXPECT_EQ(game_->playedMatches->GetMatchCount(), matches);
  EXPECT_FALSE(GetMenus().IsMenuOpen());
}

TEST_F(LeagueMenusTest, ARejectedOpponentIsForgotten) {
  Open<MatchMakingMenu>("MatchMaking");
  Click("Prompt/Find");
  RunSeconds(7);
  Click("Opponent/Dismiss");
  RunSeconds(1);
  EXPECT_FALSE(GetMenus().IsMenuOpen());
  Open<MatchMakingMenu>("MatchMaking");
  EXPECT_TRUE(IsShown("Prompt"));
}

TEST_F(LeagueMenusTest, SearchesAgainIfOnlyTheGameHasChosenAnOpponent) {
  // This happens after a win. The menu hasn't found anybody whom it could show.
  game_->opponents->SetChoosenOpponent(true);
  Open<MatchMakingMenu>("MatchMaking");
  EXPECT_TRUE(IsShown("Prompt"));
}

TEST_F(LeagueMenusTest, RandomOpponentsAreAboutAsGoodAsThePlayer) {
  for (const Rank rank : {Rank::Bronze3, Rank::Silver1, Rank::GrandMaster}) {
    SCOPED_TRACE(engine::GetEnumerationName(rank));
    const int rating = game_->league->GetPointsRequired(rank);
    game_->league->SetELORating(rating);
    for (int draw = 0; draw < 50; ++draw) {
      const Opponent opponent = CreateRandomOpponent(*game_);
      // The player has just reached this rank, so nobody in it has a lower rating.
      EXPECT_GE(opponent.rating, rating);
      EXPECT_LT(opponent.rating, rating + 25);
      EXPECT_EQ(opponent.power, opponent.rating + 200);
    }
  }
}

}  // namespace LeagueMenusTests
}  // namespace Game
