#include <cmath>
#include <utility>

#include "engine/ui/image.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text.h"
#include "game/club/league.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"
#include "game/hud/main_menu_panel.h"
#include "game/idle/hud.h"
#include "game/idle/match_switches.h"
#include "game/idle/opponents.h"
#include "game/match/ball.h"
#include "game/match/home_team_manager.h"
#include "game/match/opponent_team_manager.h"
#include "game/match/player.h"
#include "game/match/scoreboard.h"
#include "game/nodes/main_menu_nodes.h"
#include "tests/game/match/match_fixture.h"

namespace Game {
namespace ScoringTests {

enum class Play {
  Ball,
  Strike,
  Foul,
  HomeRun,
  BaseHit,
  CaughtFly,
  FourBalls,
  StolenSecondBase,
  StolenThirdBase
};

class ScoringTest : public tests::MatchFixture {
 protected:
  ScoringTest() {
    std::filesystem::copy(
        "data/scenes/uiscene_idle.json",
        engine::GetService<engine::ApplicationFacts>().authoredDataFolder / "scenes");
    MainMenuPanel::Register();
  }

  void Perform(Play play) {
    if (play == Play::StolenSecondBase || play == Play::StolenThirdBase) {
      const BatterPosition base =
          play == Play::StolenSecondBase ? BatterPosition::ThirdBase : BatterPosition::FourthBase;
      const engine::Ref<Player> runner = field_->GetBattingTeam().GetPlayer(
          FieldPlaces::GetPreviousPosition(base), TeamManager::Runner::HasHit);
      ASSERT_TRUE(runner);
      runner->running.RunTo(base);
      runner->movement.Teleport(field_->GetBase(base)->GetPosition());
      field_->UpdateFieldScoreboard();
      return;
    }
    for (int pitch = 0; pitch < (play == Play::FourBalls ? 4 : 1); ++pitch) {
      Pitch(play);
    }
  }

  // Plays one pitch, until a batter waits for the next one or the sides change.
  void Pitch(Play play) {
    const bool isBall = play == Play::Ball || play == Play::FourBalls;
    MatchSwitches& switches = *game_->matchSwitches;
    switches.SetBallChance0(!isBall);
    if (isBall) {
      switches.SetBallChance100(true);
    }
    switches.SetBatterFould(play == Play::Foul);
    switches.SetBatterHomeRun(play != Play::Foul);
    // The batter always misses, or always hits, however good the pitcher is.
    game_->tuning->GetGameGlobals()->batterChanceMultiplier = play == Play::Strike ? 0 : 1e9f;
    switches.SetFielderCatch(true);
    ASSERT_TRUE(RunUntil(60, [this] { return field_->IsBallInPlay() && !field_->IsPaused(); }));
    if (play == Play::CaughtFly || play == Play::BaseHit) {
      Ball& ball = *field_->GetBall();
      ASSERT_TRUE(RunUntil(10, [&ball] { return ball.HasBeenHit(); }));
      ball.Hit(ball.GetPosition(), field_->GetPlayer(FieldPosition::CentreField)->GetPosition(),
               HitKind::Fair);
      // A base hit cannot be caught before it has touched the ground.
      ball.SetCanBeCaught(play == Play::CaughtFly);
    }
    ASSERT_TRUE(RunUntil(60, [this] {
      return field_->IsPaused() || (!field_->IsBallInPlay() && !field_->IsReplacingFoulBall() &&
                                    field_->GetCurrentBatter());
    }));
  }

  // Returns one character for each base and each out: O if its lamp is on.
  static std::string Read(const ScoreLamps& lamps) {
    std::string text;
    for (const auto* row : {&lamps.bases, &lamps.outs}) {
      text += "  ";
      for (const engine::Ref<engine::Image>& lamp : *row) {
        text += lamp->GetColour() == engine::white ? '-' : 'O';
      }
    }
    return text;
  }

  const UiDataPanelIdleMainMenu& GetScreen() const {
    return *game_->hud->GetMainScreen()->GetData();
  }

  // Returns the count, the lamps and the score. The main screen must show the same lamps as the
  // scoreboard in the stadium.
  std::string ReadBoard() const {
    const UiDataPanelIdleMainMenu& screen = GetScreen();
    const std::string lamps = Read(field_->GetScoreboard()->GetLamps());
    EXPECT_EQ(Read(engine::GetService<engine::Scenes>().FindComponent<HudScore>()->GetLamps()),
              lamps);
    return screen.ballsText->GetAssignedText() + lamps + "  " +
           screen.homeScoreText->GetAssignedText() + ":" + screen.awayScoreText->GetAssignedText();
  }
};

TEST_F(ScoringTest, EachPlayScoresAndPaysByTheRules) {
  StartMatch();
  // Otherwise, the opponent would use its power-ups.
  for (const engine::Ref<Player>& player : field_->GetAwayTeam()->GetPlayers()) {
    player->powerUp.SetPowerUp(PowerUp::Null);
  }
  // The two bonuses differ, so that the test notices if one is paid for the other.
  MetaDataStorageIdleGameGlobals& prices = *game_->tuning->GetGameGlobals();
  prices.ballHitBonusPerc = 0.1f;
  prices.outPlayerBonusPerc = 0.2f;
  const double value = field_->GetTotalGameValue();
  double money = game_->wallet->GetCurrency();
  using enum Play;
  const struct {
    Play play;
    // Balls and strikes, runners on the three bases, outs, runs of the home team and its opponent.
    const char* board;
    const char* call;
    // As a percentage of the match's value.
    int pay;
  } game[] = {
      // The opponent bats.
      {HomeRun, "0-0  ---  --  0:1", "HOME RUN!", 0},
      {Ball, "1-0  ---  --  0:1", "BALL!", 0},
      {Strike, "1-1  ---  --  0:1", "STRIKE!", 0},
      {Foul, "1-2  ---  --  0:1", "FOUL BALL!", 0},
      {Foul, "1-2  ---  --  0:1", "FOUL BALL!", 0},
      {Ball, "2-2  ---  --  0:1", "BALL!", 0},
      {Strike, "0-0  ---  O-  0:1", "OUT!", 0},
      {Ball, "1-0  ---  O-  0:1", "BALL!", 0},
      {Ball, "2-0  ---  O-  0:1", "BALL!", 0},
      {Ball, "3-0  ---  O-  0:1", "BALL!", 0},
      {Ball, "0-0  O--  O-  0:1", "WALK!", 0},
      {CaughtFly, "0-0  O--  OO  0:1", "OUT!", 20},
      // With two outs, the runner starts even if the ball may be caught.
      {CaughtFly, "0-0  -O-  OO  0:1", "OUT!", 20},
      // The home team bats.
      {FourBalls, "0-0  O--  --  0:1", "WALK!", 0},
      {StolenSecondBase, "0-0  -O-  --  0:1", "WALK!", 0},
      // A walk only moves runners who must make room for the one behind them.
      {FourBalls, "0-0  OO-  --  0:1", "WALK!", 0},
      {HomeRun, "0-0  ---  --  3:1", "HOME RUN!", 10},
      {BaseHit, "0-0  O--  --  3:1", "SAFE!", 10},
      {StolenSecondBase, "0-0  -O-  --  3:1", "SAFE!", 0},
      {StolenThirdBase, "0-0  --O  --  3:1", "SAFE!", 0},
      {FourBalls, "0-0  O-O  --  3:1", "WALK!", 0},
      {HomeRun, "0-0  ---  --  6:1", "HOME RUN!", 10},
      {CaughtFly, "0-0  ---  O-  6:1", "OUT!", 10},
      {BaseHit, "0-0  O--  O-  6:1", "SAFE!", 10},
      {CaughtFly, "0-0  O--  OO  6:1", "OUT!", 10},
      {CaughtFly, "0-0  -O-  OO  6:1", "OUT!", 10},
  };
  int number = 0;
  for (const auto& [play, board, call, pay] : game) {
    SCOPED_TRACE("Play " + std::to_string(++number));
    ASSERT_NO_FATAL_FAILURE(Perform(play));
    EXPECT_EQ(ReadBoard(), board);
    EXPECT_EQ(GetScreen().calloutText->GetAssignedText(), call);
    const double before = std::exchange(money, game_->wallet->GetCurrency());
    EXPECT_EQ(std::lround((money - before) / value * 100), pay);
  }
  ASSERT_TRUE(RunUntil(10, [this] { return !field_->IsInGame(); }));
  EXPECT_DOUBLE_EQ(game_->wallet->GetCurrency(), money + value * prices.gameWinModifier);
  const MatchResult result = field_->GetLastResult();
  EXPECT_EQ(result.formerRating + result.ratingChange, game_->league->GetELORating());
  const int power = field_->GetHomeTeam()->PowerLevel();
  EXPECT_NEAR(game_->opponents->GetOpponent().power, power, power / 4.0)
      << "The next opponent must be about as strong as the home team.";
  ASSERT_TRUE(RunUntil(90, [this] { return field_->IsInGame(); }));
  EXPECT_EQ(ReadBoard(), "0-0  ---  --  0:0");
}

}  // namespace ScoringTests
}  // namespace Game
