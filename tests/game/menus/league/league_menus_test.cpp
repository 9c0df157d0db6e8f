#include <set>

#include "framework/ui/widgets/ui_text_format.h"
#include "game/club/league.h"
#include "game/club/skills.h"
#include "game/economy/ticket_price.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/worlds.h"
#include "game/idle/customisation_profile.h"
#include "game/idle/home_team.h"
#include "game/idle/opponents.h"
#include "game/idle/pending_rewards.h"
#include "game/idle/played_matches.h"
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

  // When the player closes that menu, they see the result of the last match. The FakeField ends all
  // matches with 4-3.
  GetMenus().CloseMenu();
  RunSeconds(1);
  ASSERT_TRUE(IsOpen("MatchEnd"));
  EXPECT_EQ(GetText(GetMenus().GetCurrentMenu()->GetSceneObject(), "Window/Header/Title"),
            "You won! 4-3");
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
  EXPECT_FALSE(IsShown("Rays")) << "Only a win is celebrated.";
}

TEST_F(LeagueMenusTest, WinAtTheLimitPromotesThePlayer) {
  // The player is a single point below the next rank.
  game_->league->SetELORating(game_->league->GetPointsRequired(Rank::Silver3) - 1);
  GetField().End(MatchOutcome::Won, 10);
  RunSeconds(10);
  EXPECT_EQ(game_->league->GetUsersRank(), Rank::Silver3);
  EXPECT_TRUE(IsShown("Rays"));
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
  // Low enough that this opponent pays more than the former one.
  game_->tuning->GetGameGlobals()->oppPowerBaseline = 100;
  const Opponent former = game_->opponents->GetOpponent();
  const double formerPrice = game_->ticketPrice->GetGameValue();

  // The menu finds an opponent with about the player's rating, in the player's rank.
  Open<MatchMakingMenu>("MatchMaking");
  EXPECT_TRUE(IsShown("Searching"));
  RunSeconds(7);
  EXPECT_TRUE(IsShown("Opponent"));
  const Opponent found = game_->opponents->GetFoundOpponent().value();
  EXPECT_NEAR(found.rating, game_->league->GetELORating(), 25);
  EXPECT_GE(found.rating, game_->league->GetPointsRequired(game_->league->GetUsersRank()));
  EXPECT_EQ(found.power, found.rating + 200);
  EXPECT_EQ(std::set<PlayerIndex>(found.cards.begin(), found.cards.end()).size(), 9u);

  // Finding an opponent changes nothing yet, and the opponent is still there when the menu opens
  // again.
  EXPECT_EQ(game_->opponents->GetOpponent(), former);
  EXPECT_EQ(game_->ticketPrice->GetGameValue(), formerPrice);
  GetMenus().CloseMenu();
  RunSeconds(1);
  Open<MatchMakingMenu>("MatchMaking");
  EXPECT_TRUE(IsShown("Opponent"));

  // The menu says in advance how strong both teams are, what a win pays, and whether the current
  // match would be broken off.
  const double price = game_->ticketPrice->GetGameValue(found.power);
  EXPECT_GT(price, formerPrice);
  // The seats of the FakeStadium, and the bonus for a win from the tuning data.
  constexpr double seats = 100;
  constexpr double winFactor = 2;
  const std::string pay =
      "Your team: Lv. " + std::to_string(Skills::GetShownLevel(game_->homeTeam->GetTeamLevel())) +
      ". Their team: Lv. " + std::to_string(Skills::GetShownLevel(found.power)) +
      ".\nA win pays <sprite index=0>" +
      Brumbold::Ui::UiTextFormat::ShortValue(seats * price * winFactor);
  GetField().isInGame = false;
  RunSeconds(1.5);
  EXPECT_EQ(GetText("Opponent/Pay"), pay);
  GetField().isInGame = true;
  RunSeconds(1.5);
  EXPECT_EQ(GetText("Opponent/Pay"), pay + "\n" + game_->Localise("match_break_off", "idle"));

  // The player looks at the opponent's team. Meanwhile, their own team gets a name.
  EXPECT_EQ(GetText("Opponent/Own/Name"), "HOME");
  game_->customisation->SetCustomName("Larks");
  Click("Opponent/View");
  EXPECT_EQ(Find("Roster/Cards")->GetChildCount(), 9u);
  Click("Roster/Back");
  EXPECT_EQ(GetText("Opponent/Own/Name"), "Larks");

  // A video brings an extra skill point.
  Click("Opponent/Video");
  engine::GetService<engine::Scenes>().FindComponent<Template::StandInScreen>()->Close();
  RunSeconds(0.1);
  EXPECT_TRUE(game_->pendingRewards->GetGiveExtraSkillPoint());

  // The match against the found opponent starts. It only counts when it ends.
  const int matches = game_->playedMatches->GetMatchCount();
  Click("Opponent/Start");
  RunSeconds(1);
  EXPECT_EQ(game_->opponents->GetOpponent(), found);
  EXPECT_EQ(GetField().newGames, 1);
  EXPECT_FALSE(game_->opponents->GetNextOpponent());
  EXPECT_EQ(game_->playedMatches->GetMatchCount(), matches);
  EXPECT_FALSE(GetMenus().IsMenuOpen());
}

TEST_F(LeagueMenusTest, DoesNotRestartAgainstTheCurrentOpponent) {
  auto& menu = Open<MatchMakingMenu>("MatchMaking");
  menu.MatchMake();
  // Wait until the menu has found an opponent.
  RunSeconds(7);
  // The match against the found opponent starts while the menu still shows them.
  game_->opponents->UseFoundOpponent();
  Click("Opponent/Start");
  RunSeconds(1);
  EXPECT_EQ(GetField().newGames, 0);
  EXPECT_FALSE(GetMenus().IsMenuOpen());
}

}  // namespace LeagueMenusTests
}  // namespace Game
