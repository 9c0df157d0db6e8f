#include <array>
#include <set>

#include "framework/ui/widgets/ui_text_format.h"
#include "game/club/league.h"
#include "game/economy/ticket_price.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/worlds.h"
#include "game/idle/customisation_profile.h"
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

TEST_F(LeagueMenusTest, CountsAllMatchesButShowsTheLastResult) {
  game_->league->SetELORating(game_->league->GetPointsRequired(Rank::Bronze1));
  const int gain = game_->tuning->GetEloRankData(Rank::Bronze1)->pointsGain;
  const int start = game_->league->GetELORating();
  Open<RankingMenu>("RankMenu");
  GetField().End(MatchOutcome::Won, 300);
  GetField().End(MatchOutcome::Drawn, 70);
  GetField().End(MatchOutcome::Won, 500);
  RunSeconds(5);
  EXPECT_EQ(game_->league->GetELORating(), start + 2 * gain);
  GetMenus().CloseMenu();
  RunSeconds(1);
  ASSERT_TRUE(IsOpen("MatchEnd"));
  EXPECT_EQ(GetText(GetMenus().GetCurrentMenu()->GetSceneObject(), "Window/Header/Title"),
            "You won! 4-3");
  EXPECT_EQ(GetText("Pay"), "You earned <sprite index=0>500");
  EXPECT_EQ(GetText("Change"), "+" + std::to_string(gain));
  RunSeconds(6);
  EXPECT_EQ(GetText("Rating"), std::to_string(start + 2 * gain));

  // The menu is still open when the next match ends.
  GetField().End(MatchOutcome::Drawn, 80);
  RunSeconds(4);
  EXPECT_EQ(GetText("Pay"), "You earned <sprite index=0>80");
  Click("Continue");
  RunSeconds(5);
  EXPECT_FALSE(GetMenus().IsMenuOpen());
  EXPECT_EQ(game_->league->GetELORating(), start + 2 * gain);
}

TEST_F(LeagueMenusTest, MatchesCountOnlyInTheirOwnWorld) {
  const int start = game_->league->GetELORating();
  GetField().End(MatchOutcome::Won, 300);
  game_->worlds->SelectWorld(1);
  RunSeconds(5);
  EXPECT_FALSE(GetMenus().IsMenuOpen());
  EXPECT_EQ(game_->league->GetELORating(), start);
  game_->worlds->SelectWorld(0);
  EXPECT_GT(game_->league->GetELORating(), start);
}

TEST_F(LeagueMenusTest, RatingStopsAtZeroAndWinsPromote) {
  game_->league->SetELORating(1);
  GetField().End(MatchOutcome::Lost, 10);
  RunSeconds(4);
  EXPECT_EQ(game_->league->GetELORating(), 0);
  EXPECT_EQ(GetText("Change"), "-1");
  Click("Continue");
  RunSeconds(1);

  game_->league->SetELORating(game_->league->GetPointsRequired(Rank::Silver3) - 1);
  GetField().End(MatchOutcome::Won, 10);
  RunSeconds(10);
  EXPECT_EQ(game_->league->GetUsersRank(), Rank::Silver3);
}

TEST_F(LeagueMenusTest, ATeamRatedZeroWinsNoOfflineMatches) {
  game_->league->SetELORating(0);
  game_->OnPause(true);
  for (int match = 0; match < 3; ++match) {
    EXPECT_FALSE(game_->playedMatches->GetOfflineWin(match)) << match;
  }
}

TEST_F(LeagueMenusTest, WinsMoreOfflineMatchesAgainstWeakerOpponents) {
  constexpr int rating = 30;
  game_->league->SetELORating(rating);
  std::array<double, 2> matches{};
  std::array<double, 2> wins{};
  for (int absence = 0; absence < 400; ++absence) {
    game_->playedMatches->SimulateOfflineMatches();
    for (int match = 0; match < 3; ++match) {
      const std::size_t isStronger = game_->playedMatches->GetOfflinePower(match) > rating ? 1 : 0;
      ++matches[isStronger];
      wins[isStronger] += game_->playedMatches->GetOfflineWin(match) ? 1 : 0;
    }
  }
  EXPECT_GT(wins[0] / matches[0], wins[1] / matches[1]);
}

TEST_F(LeagueMenusTest, RankCarouselStopsAtThePlayersRank) {
  game_->league->SetELORating(game_->league->GetPointsRequired(Rank::Silver2));
  Open<RankingMenu>("RankMenu");
  RunSeconds(4);
  const auto cells = Find("Ranks/Cells");
  ASSERT_EQ(cells->GetChildCount(), 16u);
  for (std::size_t index = 0; index < 16; ++index) {
    const float scale = cells->GetChild(index)->GetTransform()->GetLocalScale().x;
    EXPECT_NEAR(scale, index == static_cast<std::size_t>(Rank::Silver2) ? 1 : 0.8, 0.01) << index;
  }
  const std::string last =
      std::to_string(game_->league->GetPointsRequired(Rank::GrandMaster)) + "+";
  EXPECT_EQ(GetText(cells->GetChild(15), "Band/Text"), last);
}

TEST_F(LeagueMenusTest, FindsAnOpponentAndStartsTheMatch) {
  const Opponent former = game_->opponents->GetOpponent();
  const double value = game_->ticketPrice->GetGameValue();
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
  EXPECT_EQ(game_->ticketPrice->GetGameValue(), value);
  GetMenus().CloseMenu();
  RunSeconds(1);
  Open<MatchMakingMenu>("MatchMaking");
  EXPECT_TRUE(IsShown("Opponent"));
  // The menu says in advance what a win pays, and whether the current match would be broken off.
  const double factor = game_->ticketPrice->GetGameValue(found.power) / value;
  EXPECT_GT(factor, 1);
  const std::string pay =
      "A win pays <sprite index=0>" + Brumbold::Ui::UiTextFormat::ShortValue(150 * factor);
  for (const bool isInGame : {false, true}) {
    GetField().isInGame = isInGame;
    RunSeconds(1.5);
    EXPECT_EQ(GetText("Opponent/Pay"),
              pay + (isInGame ? "\n" + game_->Localise("match_break_off", "idle") : ""));
  }

  const int matches = game_->playedMatches->GetMatchCount();
  EXPECT_EQ(GetText("Opponent/Own/Name"), "HOME");
  game_->customisation->SetCustomName("Larks");
  Click("Opponent/View");
  EXPECT_EQ(Find("Roster/Cards")->GetChildCount(), 9u);
  Click("Roster/Back");
  EXPECT_EQ(GetText("Opponent/Own/Name"), "Larks");
  Click("Opponent/Video");
  engine::GetService<engine::Scenes>().FindComponent<Template::StandInScreen>()->Close();
  RunSeconds(0.1);
  EXPECT_TRUE(game_->pendingRewards->GetGiveExtraSkillPoint());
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
  RunSeconds(7);
  game_->opponents->UseFoundOpponent();
  Click("Opponent/Start");
  RunSeconds(1);
  EXPECT_EQ(GetField().newGames, 0);
  EXPECT_FALSE(GetMenus().IsMenuOpen());
}

}  // namespace LeagueMenusTests
}  // namespace Game
