#include <algorithm>
#include <cmath>
#include <string>
#include <vector>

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
#include "game/match/match_rules.h"
#include "game/match/opponent_team_manager.h"
#include "game/match/player.h"
#include "game/match/scoreboard.h"
#include "game/nodes/main_menu_nodes.h"
#include "tests/game/match/match_fixture.h"

namespace Game {
namespace ScoringTests {

using namespace std::chrono_literals;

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

// What the scoreboard shows.
struct Board {
  int balls = 0;
  int strikes = 0;
  // The bases with a runner: 1 is first base.
  std::vector<int> runners;
  // The board doesn't show the third out.
  int outs = 0;
  int homeScore = 0;
  int opponentScore = 0;
};

struct Step {
  Play play;
  // What the umpire calls.
  const char* call;
  // What the board shows after the play.
  Board board;
  // What the home team is paid for the play, as a percentage of the match's value.
  int pay = 0;
};

// These bonuses differ, so that the tests notice if one is paid for the other.
constexpr int hitBonus = 10;
constexpr int outBonus = 20;

class ScoringTest : public tests::MatchFixture {
 protected:
  ScoringTest() {
    std::filesystem::copy(
        "data/scenes/uiscene_idle.json",
        engine::GetService<engine::ApplicationFacts>().authoredDataFolder / "scenes");
    MainMenuPanel::Register();
  }

  // Starts a match in which the opponent uses no power-ups. The opponent bats first.
  void StartMatchWithoutPowerUps() {
    StartMatch();
    for (const engine::Ref<Player>& player : field_->GetAwayTeam()->GetPlayers()) {
      player->powerUp.SetPowerUp(PowerUp::Null);
    }
    MetaDataStorageIdleGameGlobals& globals = *game_->tuning->GetGameGlobals();
    globals.ballHitBonusPerc = hitBonus / 100.0f;
    globals.outPlayerBonusPerc = outBonus / 100.0f;
  }

  void EndHalfInning() {
    const bool wasHomeTeamBatting = field_->IsHomeTeamBatting();
    field_->ChangeTeams();
    ASSERT_TRUE(RunUntil(10s, [&] {
      return !field_->IsInGame() || field_->IsHomeTeamBatting() != wasHomeTeamBatting;
    }));
  }

  // Ends a match that the home team wins by one run.
  void WinMatch() {
    field_->GetHomeTeam()->AddScore();
    LetHomeTeamBat();
    EndHalfInning();
    ASSERT_FALSE(field_->IsInGame());
  }

  // Performs the plays one after another, and checks what each of them changes.
  void PlayAndCheck(const std::vector<Step>& steps) {
    int number = 0;
    for (const Step& step : steps) {
      ++number;
      SCOPED_TRACE("Step " + std::to_string(number));
      const double moneyBefore = game_->wallet->GetCurrency();
      ASSERT_NO_FATAL_FAILURE(Perform(step.play));
      const double pay = game_->wallet->GetCurrency() - moneyBefore;
      EXPECT_EQ(std::lround(pay / field_->GetTotalGameValue() * 100), step.pay);
      EXPECT_EQ(GetScreen().calloutText->GetAssignedText(), step.call);
      CheckBoard(step.board);
    }
  }

  // Checks the main screen, and the lamps of the scoreboard in the stadium.
  void CheckBoard(const Board& board) const {
    const UiDataPanelIdleMainMenu& screen = GetScreen();
    EXPECT_EQ(screen.ballsText->GetAssignedText(),
              std::to_string(board.balls) + "-" + std::to_string(board.strikes));
    EXPECT_EQ(screen.homeScoreText->GetAssignedText(), std::to_string(board.homeScore));
    EXPECT_EQ(screen.awayScoreText->GetAssignedText(), std::to_string(board.opponentScore));
    {
      SCOPED_TRACE("Main screen");
      CheckLamps(engine::GetService<engine::Scenes>().FindComponent<HudScore>()->GetLamps(), board);
    }
    {
      SCOPED_TRACE("Stadium");
      CheckLamps(field_->GetScoreboard()->GetLamps(), board);
    }
  }

 private:
  void Perform(Play play) {
    switch (play) {
      case Play::StolenSecondBase:
        StealBase(Base::second);
        break;
      case Play::StolenThirdBase:
        StealBase(Base::third);
        break;
      case Play::FourBalls:
        for (int ball = 0; ball < ballsForWalk; ++ball) {
          Pitch(Play::Ball);
        }
        break;
      default:
        Pitch(play);
    }
  }

  void StealBase(BatterPosition base) {
    const engine::Ref<Player> runner = field_->GetBattingTeam().GetPlayer(
        FieldPlaces::GetPreviousPosition(base), TeamManager::Runner::HasHit);
    ASSERT_TRUE(runner);
    runner->running.RunTo(base);
    runner->movement.Teleport(field_->GetBase(base)->GetPosition());
    field_->UpdateFieldScoreboard();
  }

  // Plays one pitch, until a batter waits for the next one or the sides change.
  void Pitch(Play play) {
    const bool isBall = play == Play::Ball;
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
    ASSERT_TRUE(RunUntil(60s, [this] { return field_->IsBallInPlay() && !field_->IsPaused(); }));
    if (play == Play::CaughtFly || play == Play::BaseHit) {
      Ball& ball = *field_->GetBall();
      ASSERT_TRUE(RunUntil(10s, [&ball] { return ball.HasBeenHit(); }));
      // Replace the home run.
      const glm::vec3 fielder = field_->GetPlayer(FieldPosition::CentreField)->GetPosition();
      if (play == Play::CaughtFly) {
        ball.Hit(ball.GetPosition(), fielder);
      } else {
        LetHitterReachFirstBase(fielder + glm::vec3(0, 5, 0));
      }
    }
    ASSERT_TRUE(RunUntil(60s, [this] {
      const bool isBatterWaiting =
          !field_->IsBallInPlay() && !field_->IsReplacingFoulBall() && field_->GetCurrentBatter();
      return field_->IsPaused() || isBatterWaiting;
    }));
  }

  // Keeps the ball in this place, which no fielder can reach, until the hitter is at first base.
  void LetHitterReachFirstBase(const glm::vec3& ballPosition) {
    field_->GetBall()->Stop();
    field_->GetBall()->GetTransform()->SetPosition(ballPosition);
    const engine::Ref<Player> hitter = field_->GetLastBatter();
    const glm::vec3 firstBase = field_->GetBase(Base::first)->GetPosition();
    ASSERT_TRUE(RunUntil(10s, [&] {
      return hitter->IsTouchingBase() && glm::distance(hitter->GetPosition(), firstBase) < 1;
    }));
    // The play ends once the pitcher has the ball.
    field_->GetPlayer(FieldPosition::Pitcher)->hands.GiveBall();
  }

  static void CheckLamps(const ScoreLamps& lamps, const Board& board) {
    const auto isLit = [](const engine::Ref<engine::Image>& lamp) {
      return lamp->GetColour() != engine::white;
    };
    for (int base = 1; base <= 3; ++base) {
      const bool hasRunner = std::ranges::find(board.runners, base) != board.runners.end();
      EXPECT_EQ(isLit(lamps.bases.at(base - 1)), hasRunner) << "Base " << base;
    }
    for (int out = 1; out <= 2; ++out) {
      EXPECT_EQ(isLit(lamps.outs.at(out - 1)), out <= board.outs) << "Out " << out;
    }
  }

  const UiDataPanelIdleMainMenu& GetScreen() const {
    return *game_->hud->GetMainScreen()->GetData();
  }
};

TEST_F(ScoringTest, PitchesCountUntilAnOutOrAWalk) {
  StartMatchWithoutPowerUps();
  PlayAndCheck({
      {Play::Ball, "BAD PITCH!", {.balls = 1}},
      {Play::Strike, "STRIKE!", {.balls = 1, .strikes = 1}},
      {Play::Foul, "FOUL BALL!", {.balls = 1, .strikes = 2}},
      // A foul is never the third strike.
      {Play::Foul, "FOUL BALL!", {.balls = 1, .strikes = 2}},
      {Play::Ball, "BAD PITCH!", {.balls = 2, .strikes = 2}},
      {Play::Strike, "OUT!", {.outs = 1}},
      {Play::Ball, "BAD PITCH!", {.balls = 1, .outs = 1}},
      {Play::Ball, "BAD PITCH!", {.balls = 2, .outs = 1}},
      {Play::Ball, "BAD PITCH!", {.balls = 3, .outs = 1}},
      {Play::Ball, "WALK TO 1ST!", {.runners = {1}, .outs = 1}},
  });
}

TEST_F(ScoringTest, WalksOnlyMoveRunnersWhoMustMakeRoom) {
  StartMatchWithoutPowerUps();
  PlayAndCheck({
      {Play::BaseHit, "SAFE!", {.runners = {1}}},
      {Play::StolenSecondBase, "SAFE!", {.runners = {2}}},
      {Play::FourBalls, "WALK TO 1ST!", {.runners = {1, 2}}},
      // The umpire doesn't announce steals, so this is still the last call.
      {Play::StolenThirdBase, "WALK TO 1ST!", {.runners = {1, 3}}},
      {Play::FourBalls, "WALK TO 1ST!", {.runners = {1, 2, 3}}},
  });
}

TEST_F(ScoringTest, HomeRunsBringAllRunnersHome) {
  StartMatchWithoutPowerUps();
  PlayAndCheck({{Play::HomeRun, "HOME RUN!", {.opponentScore = 1}}});
  EndHalfInning();
  PlayAndCheck({
      {Play::BaseHit, "SAFE!", {.runners = {1}, .opponentScore = 1}, hitBonus},
      {Play::StolenSecondBase, "SAFE!", {.runners = {2}, .opponentScore = 1}},
      {Play::StolenThirdBase, "SAFE!", {.runners = {3}, .opponentScore = 1}},
      {Play::FourBalls, "WALK TO 1ST!", {.runners = {1, 3}, .opponentScore = 1}},
      {Play::HomeRun, "HOME RUN!", {.homeScore = 3, .opponentScore = 1}, hitBonus},
      {Play::HomeRun, "HOME RUN!", {.homeScore = 4, .opponentScore = 1}, hitBonus},
  });
}

TEST_F(ScoringTest, RunnersStayOnFirstBaseIfTheHitIsCaught) {
  StartMatchWithoutPowerUps();
  PlayAndCheck({
      {Play::BaseHit, "SAFE!", {.runners = {1}}},
      {Play::CaughtFly, "OUT!", {.runners = {1}, .outs = 1}, outBonus},
      {Play::CaughtFly, "OUT!", {.runners = {1}, .outs = 2}, outBonus},
      // The board doesn't show the third out.
      {Play::CaughtFly, "OUT!", {.runners = {1}, .outs = 2}, outBonus},
  });
}

TEST_F(ScoringTest, HitsPayTheHomeTeamEvenIfTheyAreCaught) {
  StartMatchWithoutPowerUps();
  EndHalfInning();
  PlayAndCheck({
      {Play::CaughtFly, "OUT!", {.outs = 1}, hitBonus},
      {Play::BaseHit, "SAFE!", {.runners = {1}, .outs = 1}, hitBonus},
      {Play::CaughtFly, "OUT!", {.runners = {1}, .outs = 2}, hitBonus},
      // The third out, which the board doesn't show.
      {Play::CaughtFly, "OUT!", {.runners = {1}, .outs = 2}, hitBonus},
  });
}

TEST_F(ScoringTest, WinsPayABonus) {
  StartMatchWithoutPowerUps();
  const double money = game_->wallet->GetCurrency();
  const double value = field_->GetTotalGameValue();
  WinMatch();
  EXPECT_DOUBLE_EQ(game_->wallet->GetCurrency(),
                   money + value * game_->tuning->GetGameGlobals()->gameWinModifier);
}

TEST_F(ScoringTest, ResultTellsHowTheRatingHasChanged) {
  StartMatchWithoutPowerUps();
  const int formerRating = game_->league->GetELORating();
  WinMatch();
  const MatchResult result = field_->GetLastResult();
  EXPECT_EQ(result.formerRating, formerRating);
  EXPECT_EQ(result.formerRating + result.ratingChange, game_->league->GetELORating());
}

TEST_F(ScoringTest, AfterAWinTheNextOpponentIsAsStrongAsTheTuningSays) {
  StartMatchWithoutPowerUps();
  WinMatch();
  const double powerRatio = 1 + game_->tuning->GetGameGlobals()->oppPercentageBoost;
  const double rounding = 0.5;
  EXPECT_NEAR(game_->opponents->GetOpponent().power,
              powerRatio * field_->GetHomeTeam()->PowerLevel(), rounding);
}

TEST_F(ScoringTest, ANewMatchStartsWithAnEmptyBoard) {
  StartMatchWithoutPowerUps();
  WinMatch();
  ASSERT_TRUE(RunUntil(90s, [this] { return field_->IsInGame(); }));
  const Board emptyBoard;
  CheckBoard(emptyBoard);
}

}  // namespace ScoringTests
}  // namespace Game
