/*
 * Checks that the team previewed in the matchmaking menu is the one that takes the field, by
 * comparing the player indices of both.
 */
#include <set>

#include "game/idle/menus.h"
#include "game/match/opponent_team_manager.h"
#include "game/menus/league/match_making_menu.h"
#include "tests/game/stadium_fixture.h"

namespace Game {
namespace OpponentPreviewTests {

using OpponentPreviewTest = tests::StadiumFixture;

TEST_F(OpponentPreviewTest, TheShownOpponentPlaysTheNextMatch) {
  Boot();
  const auto menu = GetGame().menus->OpenMenu("MatchMaking").As<MatchMakingMenu>();
  menu->MatchMake();
  // Wait until the menu has found an opponent.
  RunSeconds(8);
  menu->OpenTeamViewMenu();
  // Sets make the comparison independent of the order in which cards and players are listed.
  std::set<PlayerIndex> shownCards;
  for (const auto& cell : menu->GetSceneObject()->GetComponentsInChildren<CardCellBasic>()) {
    shownCards.insert(cell->GetPlayerIndex());
  }

  menu->StartGameButton();
  const auto field = GetGame().scene->GetFieldManager().As<FieldManager>();
  // The away team is read only after this has succeeded, so a match that doesn't start ends the
  // test here.
  ASSERT_TRUE(RunUntil(60, 0.05, [&] { return field->IsInGame(); }));
  std::set<PlayerIndex> playedCards;
  for (const engine::Ref<Player>& player : field->GetAwayTeam()->GetPlayers()) {
    playedCards.insert(player->GetPlayerIndex());
  }
  EXPECT_EQ(playedCards, shownCards);
}

}  // namespace OpponentPreviewTests
}  // namespace Game
