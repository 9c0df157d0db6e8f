#include <set>

#include "engine/assets/authored_reader.h"
#include "engine/ui/text_graphic.h"
#include "game/club/cards.h"
#include "game/club/league.h"
#include "game/club/skills.h"
#include "game/club/team_slots.h"
#include "game/idle/boosts.h"
#include "game/idle/menus.h"
#include "game/idle/opponents.h"
#include "game/match/opponent_team_manager.h"
#include "game/match/random_opponent.h"
#include "game/menus/base/game_menu_controller.h"
#include "game/menus/league/match_making_menu.h"
#include "tests/game/stadium_fixture.h"

namespace Game {
namespace OpponentPreviewTests {

class OpponentPreviewTest : public tests::StadiumFixture {
 protected:
  static std::string GetText(const engine::Ref<engine::SceneObject>& object,
                             const std::string& path) {
    return engine::FindDescendant(*object, path)->GetComponent<engine::TextGraphic>()->GetText();
  }
  // Opens the menu, and waits until it has found an opponent.
  void OpenMenu() {
    menu_ = GetGame().menus->OpenMenu("MatchMaking").As<MatchMakingMenu>();
    RunSeconds(8);
  }

  engine::Ref<MatchMakingMenu> menu_;
};

TEST_F(OpponentPreviewTest, TheShownOpponentPlaysAndPaysAsPromised) {
  Boot();
  IdleGame& game = GetGame();
  const auto field = game.scene->GetFieldManager().As<FieldManager>();
  // At this rank, the opponents' cards have higher skill levels than their initial ones.
  game.league->SetELORating(game.league->GetPointsRequired(Rank::Gold3));
  OpenMenu();
  const std::vector<PlayerIndex> former = game.opponents->GetFoundOpponent()->cards;

  // The player gets two of the opponent's cards: one joins the team, the other stays in reserve.
  game.cards->UnlockPlayer(former[0]);
  game.cards->UnlockPlayer(former[1]);
  constexpr int lastSlot = TeamSlots::slotCount - 1;
  game.teamSlots->SetPlayerInTeam(former[0], lastSlot);
  game.scene->GetGameMenuController()->ForceCloseMenu();
  // This boost ends before the match does, so the promised pay must not include it.
  game.scene->GetAdsController()->ForcePowerUp(RewardedVideoType::EarningsBoostMatch, 10);
  OpenMenu();
  ASSERT_GT(game.boosts->GetMatchBoost(), 1);

  // When the menu opens again, other cards have replaced these two in the opponent's team.
  const std::vector<PlayerIndex> shown = game.opponents->GetFoundOpponent()->cards;
  EXPECT_NE(shown[0], former[0]);
  EXPECT_NE(shown[1], former[1]);
  EXPECT_TRUE(std::equal(shown.begin() + 2, shown.end(), former.begin() + 2));

  // Remember the pay and the levels that the menu promises.
  const std::string text = GetText(menu_->GetSceneObject(), "Window/Content/Opponent/Pay");
  const std::string pay = text.substr(text.find("A win pays"));
  menu_->OpenTeamViewMenu();
  std::multiset<std::string> shownLevels;
  for (const auto& cell : menu_->GetSceneObject()->GetComponentsInChildren<CardCellBasic>()) {
    shownLevels.insert(GetText(cell->GetSceneObject(), "Level/Text"));
  }

  // The same cards enter the field, with the same levels.
  menu_->StartGameButton();
  ASSERT_TRUE(RunUntil(60, 0.05, [&] { return field->IsInGame() && !field->IsPaused(); }));
  std::set<PlayerIndex> playedCards;
  std::multiset<std::string> playedLevels;
  for (const engine::Ref<Player>& player : field->GetAwayTeam()->GetPlayers()) {
    playedCards.insert(player->GetPlayerIndex());
    playedLevels.insert("Lv. " +
                        std::to_string(Skills::GetShownLevel(player->stats.GetTotalLevel())));
  }
  EXPECT_EQ(playedCards, std::set<PlayerIndex>(shown.begin(), shown.end()));
  EXPECT_EQ(playedLevels, shownLevels);

  // During the match, the player searches for the next opponent, and finds a weak one.
  Opponent next = CreateRandomOpponent(game);
  next.power = 1;
  game.opponents->SetFoundOpponent(next);

  // The home team leads when both teams have batted, so it wins.
  field->GetHomeTeam()->SetScore(9);
  field->ChangeTeams();
  ASSERT_TRUE(RunUntil(10, 0.05, [&] { return field->IsHomeTeamBatting(); }));
  field->ChangeTeams();
  ASSERT_TRUE(RunUntil(10, 0.05, [&] { return !field->IsInGame(); }));
  ASSERT_TRUE(field->HasWonLastGame());

  // The next opponent doesn't change the pay for this match, and plays the next one.
  EXPECT_EQ(pay, "A win pays " + menu_->FormatCurrency(field->GetLastGamePay()) + "\n" +
                     game.Localise("match_break_off", "idle"));
  EXPECT_EQ(game.opponents->GetOpponent().cards, next.cards);
  EXPECT_GT(game.opponents->GetOpponent().power, 150)
      << "Even a weak opponent must get the usual power, because the pay depends on it.";
}

}  // namespace OpponentPreviewTests
}  // namespace Game
